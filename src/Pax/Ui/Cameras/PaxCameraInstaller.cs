using Autofac;

namespace Torvane.Cameras;

/// <summary>The camera over the city. Only its service gets the component itself.</summary>
public sealed class PaxCameraInstaller(CameraInsideVolume3d worldCamera) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.Register(_ => new PaxCameraService(worldCamera)).AsSelf().AsImplementedInterfaces().SingleInstance();
}
