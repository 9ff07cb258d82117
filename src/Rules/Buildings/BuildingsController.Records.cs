using System.Diagnostics.CodeAnalysis;
using torvane.buildings.records;

namespace torvane.buildings;

/// <summary>Creates the records of successful and refused operations that <see cref="lastOperation"/> holds.</summary>
public partial class BuildingsController
{
    private BuildingOperationRecord SuccessRecord(
        string? id, string templateId, ReadOnlySpan<(string Resource, int Amount)> moved = default, int xp = 0)
    {
        var record = new BuildingOperationRecord
        {
            time = time, success = true, errorCode = ErrorCodes.BuildingsNone,
            buildingDataId = id, buildingTemplateId = templateId, xp = xp,
        };
        foreach (var (resource, amount) in moved)
        {
            record.resources.Add(resource);
            record.amounts.Add(amount);
        }
        return record;
    }

    private bool RefuseAndRecord(BuildingOperationRecord error) => RefuseAndRecord(error, false);

    private T RefuseAndRecord<T>(BuildingOperationRecord error, T result)
    {
        lastOperation = error;
        return result;
    }

    private bool FindOrRefuse(
        string id, [NotNullWhen(true)] out BuildingDynamicModel? building, [NotNullWhen(true)] out BuildingStaticModel? template)
    {
        template = null;
        building = GetData(id);
        if (building is null) return RefuseAndRecord(GenerateMissingDataError(id, time));

        template = GetTemplate(building.templateId);
        return template is not null || RefuseAndRecord(GenerateMissingTemplateError(building.templateId, time));
    }

    public virtual BuildingOperationRecord GenerateMissingTemplateError(string templateId, int time) =>
        Failure(ErrorCodes.BuildingsInvalidTemplateId, time, null, templateId, $"Missing template with id {templateId}");

    private static BuildingOperationRecord Failure(int errorCode, int time, string? dataId, string? templateId, string message) =>
        new()
        {
            time = time, errorCode = errorCode, message = message, buildingDataId = dataId, buildingTemplateId = templateId,
        };

    public virtual BuildingOperationRecord GenerateMissingDataError(string dataId, int time) =>
        Failure(ErrorCodes.BuildingsInvalidInstanceId, time, dataId, null, $"Missing instance with id {dataId}");

    public virtual BuildingOperationRecord GenerateMissingMainBuildingError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsMainBuildingMissing, time, dataId, templateId,
            $"Missing main building to build {dataId} with template {templateId}");

    public virtual BuildingOperationRecord GenerateMaxQuantityReachedError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsMaxQuantityReached, time, dataId, templateId,
            $"Max amount of buildings of type {templateId} when building {dataId}");

    public virtual BuildingOperationRecord GenerateInvalidDefinitionError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsInvalidDefinition, time, dataId, templateId,
            $"Building construction definition with template {templateId} is invalid.");

    public virtual BuildingOperationRecord GenerateMaxLevelReachedError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsMaxLevelReached, time, dataId, templateId,
            $"Building {dataId} with template {templateId} has reached max level.");

    public virtual BuildingOperationRecord GenerateNoResourcesError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsNoResources, time, dataId, templateId,
            $"Not enough resource to build {dataId} with template {templateId}");

    public virtual BuildingOperationRecord GenerateNoProductionError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsNoProduction, time, dataId, templateId,
            $"Building {dataId} with template {templateId} has no production defined.");

    public virtual BuildingOperationRecord GenerateInvalidOperationError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsInvalidOperation, time, dataId, templateId,
            $"Invalid operation over {dataId} with template {templateId}");

    public virtual BuildingOperationRecord GenerateInvalidMainBuildingLevelError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsInvalidMainBuildingLevel, time, dataId, templateId,
            $"Main building level requirement not met by {dataId} with template {templateId}");

    public virtual BuildingOperationRecord GenerateInvalidIdError(string id) =>
        Failure(ErrorCodes.BuildingsInvalidId, time, id, null,
            $"Id {id} is not valid for new buildings. It should contain at least a letter.");

    public virtual BuildingOperationRecord GenerateIdUsedError(string id) =>
        Failure(ErrorCodes.BuildingUsedId, time, id, null,
            $"Id {id} is already in use by another building. Use unique Ids.");

    public virtual BuildingOperationRecord GenerateInvalidStateError(string dataId, string templateId) =>
        Failure(ErrorCodes.BuildingStateInvalid, time, dataId, templateId,
            $"Building {dataId} with template {templateId} is in a state where the operation can't be performed.");

    public virtual BuildingOperationRecord GenerateWorkerNotAvailableError(string dataId, string templateId, int time) =>
        Failure(ErrorCodes.BuildingsWorkerNotAvailable, time, dataId, templateId,
            $"Building {dataId} with template {templateId} needs a worker but there is none available.");

    public virtual BuildingOperationRecord GenerateAllWorkersUsedError(
        int currentWorkersUsed, int workersCapacity, int workersInResources) =>
        Failure(ErrorCodes.BuildingsMaxWorkersUsed, time, "", "",
            $"There are {currentWorkersUsed}/{workersCapacity} workers being used, so no more workers can be used. "
            + $"(Workers in resources = {workersInResources}");
}
