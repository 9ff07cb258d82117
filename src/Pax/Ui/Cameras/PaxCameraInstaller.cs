using Autofac;

namespace Torvane.Cameras;

/// <summary>The camera over the city. Only its service gets the components themselves.</summary>
public sealed class PaxCameraInstaller(CameraInsideVolume3d worldCamera, CameraBounds3dZoom worldCameraZoom) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.Register(_ => new PaxCameraService(worldCamera, worldCameraZoom)).AsSelf().AsImplementedInterfaces().SingleInstance();
}
