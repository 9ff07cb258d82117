namespace Torvane.Pax.Economy;

/// <summary>A balance, as it is saved.</summary>
public class CurrencySaveModel;
