List<string> failures = [.. torvane.buildings.test.DoTests.main(), .. torvane.rooms.test.DoTests.main()];
Console.WriteLine(failures.Count == 0 ? "All passed." : $"{failures.Count} failed.");
return failures.Count == 0 ? 0 : 1;
