// The test runner needs no start of its own; a test that kills a program starts this one.
Pax.Tests.Core.KilledSaves.TryRun(args);
