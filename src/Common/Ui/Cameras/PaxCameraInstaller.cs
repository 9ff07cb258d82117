using Autofac;

namespace Torvane.Cameras;

/// <summary>Registers the service that moves the camera over the city.</summary>
public sealed class PaxCameraInstaller(CameraInsideVolume3d worldCamera) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.Register(_ => new PaxCameraService(worldCamera)).AsSelf().AsImplementedInterfaces().SingleInstance();
}
