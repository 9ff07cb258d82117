// The test runner doesn't use this. KilledSaves starts this program in order to kill it while it saves.
Pax.Tests.Core.KilledSaves.TryRun(args);
