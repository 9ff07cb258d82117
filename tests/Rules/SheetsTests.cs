using System.Net;
using System.Net.Sockets;
using System.Text;
using torvane;
using torvane.gacha;
using torvane.gachaparser;
using torvane.genericparser;

namespace Pax.Tests.Rules;

public sealed class SheetsTests : IDisposable
{
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);
    private readonly Dictionary<string, string> _replies = [];
    private readonly List<string> _asked = [];

    public SheetsTests()
    {
        _server.Start();
        SheetFeed.Address = new($"http://{_server.LocalEndpoint}/feeds/");
        SheetFeed.TimeLimit = TimeSpan.FromSeconds(30);
        _ = Serve();
    }

    public void Dispose() => _server.Dispose();

    /// <summary>Sends the reply that the test has set for a path. Requests for other paths are never answered.</summary>
    private async Task Serve()
    {
        while (true)
        {
            var client = await _server.AcceptTcpClientAsync();
            var stream = client.GetStream();
            using var reader = new StreamReader(stream, leaveOpen: true);
            var path = (await reader.ReadLineAsync())!.Split(' ')[1];
            while (await reader.ReadLineAsync() is not "") { }
            _asked.Add(path.Split("/public")[0]);
            if (!_replies.TryGetValue(path, out var reply)) continue;
            await stream.WriteAsync(Encoding.UTF8.GetBytes(reply));
            client.Dispose();
        }
    }

    /// <summary>Makes the server return a sheet with these rows, each written as "column=text|column=text".</summary>
    private void Publish(string sheet, params string[] rows)
    {
        var entries = rows.Select(row => $"{{\"id\": {{}}, {string.Join(',', row.Split('|').Select(Cell))}}}");
        Reply(sheet, "200 OK", $$$"""{"feed": {"entry": [{{{string.Join(',', entries)}}}]}}""");
    }

    private static string Cell(string cell)
    {
        var column = cell[..cell.IndexOf('=')];
        var text = cell[(cell.IndexOf('=') + 1)..];
        return $"\"gsx${column}\": {{\"$t\": \"{text}\"}}";
    }

    private void Reply(string sheet, string status, string body) =>
        _replies[$"/feeds/{sheet}/public/values?alt=json"] = $"HTTP/1.1 {status}\r\nConnection: close\r\n\r\n{body}";

    [Fact]
    public void The_prefix_of_a_sheet_columns_name_sets_the_type_of_its_cells()
    {
        Publish("book/1",
            "int-a= 12 m|int-b=-0x1F|int-c=m|bool-d=SÍ|bool-e=1|float-f= 1.50|float-g=|list-h= p , q|list-i=|listint-j=1,2.5",
            "listfloat-k=|matrixfloat-l=[1,2],[3]|calc-m=other,2|ignorefield-n=1|key-o=row|ça=5$");
        Publish("other/2");

        Assert.Equal(
            """{"":{"a":12,"b":-31,"c":null,"d":true,"e":false,"f":1.5,"g":null,"h":["p","q"],"j":[1,2.5]}"""
            + ""","row":{"k":[null],"l":[[1,2],[3]],"m":{},"o":"row","_a":"5_"}}""", GenericParser.ParseSheetToString("book", 1));
    }

    [Fact]
    public void A_sheet_that_many_rows_refer_to_is_downloaded_once()
    {
        Publish("book/1", "name=a|calc-more=other,2", "name=b|calc-more=other,2|float-far=1e999");
        Publish("other/2", "name=c");
        var book = GenericParser.ParseSheetToObject("book", 1);
        Assert.Equal(("c", double.MaxValue), ((string?)book["b"]!["more"]!["c"]!["name"], (double)book["b"]!["far"]!));
        Assert.Equal(["/feeds/book/1", "/feeds/other/2"], _asked);
    }

    [Fact]
    public void A_sheet_row_without_a_key_column_uses_its_first_text_as_key()
    {
        Publish("book/1", "int-x=1|note=|name=a|more=z", "name=b|key-id=c", "int-x=2", "int-x=3", "name=a|int-x=4");
        Assert.Equal(
            """
            {"a":{"name":"a","x":4},"c":{"name":"b","id":"c"},"":{"x":3}}
            """, GenericParser.ParseSheetToString("book", 1));
    }

    [Fact]
    public void Dates_in_a_sheet_are_read_as_local_time_and_an_empty_date_causes_an_error()
    {
        Publish("book/1", "date-start=05/02/2024 9:30:00");
        var start = new DateTimeOffset(new DateTime(2024, 2, 5, 9, 30, 0)).ToUnixTimeSeconds();
        Assert.Equal(start, (long?)GenericParser.ParseSheetToObject("book", 1)["05/02/2024 9:30:00"]?["start"]);

        Publish("book/1", "date-start=");
        Assert.Throws<FormatException>(() => GenericParser.ParseSheetToObject("book", 1));
    }

    [Fact]
    public void Sheets_of_chests_are_converted_to_JSON_that_the_gacha_can_draw_from()
    {
        const string chest = "roulettename=G|name=box|weight=2|forcetotal=|forcetotalcolumns=";
        Publish("chests/1",
            chest + "|prize1=toys|qty1=1|forceqty1=2-2|hightlight1=Yes|probability1=1|prize3=toys",
            chest + "|prize1=empty");
        Publish("chests/2", "category=toys|type=ball|json=red");

        var definition = GachaParser.ParseExcelGachasStd("chests", 5);
        Assert.Equal(
            """{"categories":{"toys":[{"type":"ball","json":"red"}]},"gachas":{"G":["""
            + """{"id":"box","prizes":[{"category":"toys","force_qty":"2-2","hightlight":true,"qty":1,"probability":1}]"""
            + ""","force_total_columns":[null],"weight":2,"force_total":0},"""
            + """{"id":"box","prizes":[],"force_total_columns":[null],"weight":2,"force_total":0}]}}""", definition);

        var gacha = new GachaController(new Random(1));
        gacha.SetDefinition(definition);
        while (gacha.Launch("G") is var prizes && prizes != "[]")
            Assert.Equal("""[{"min":2,"max":2,"json":"red","highlight":true,"value":2,"type":"ball"}]""", prizes);
    }

    [Fact]
    public void Sheets_that_refer_to_each_other_in_a_circle_or_in_a_very_long_chain_cause_an_error()
    {
        Publish("a/1", "calc-next=b,1");
        Publish("b/1", "calc-next=a,1");
        Assert.Throws<InvalidDataException>(() => GenericParser.ParseSheetToObject("a", 1));

        for (var sheet = 1; sheet < 30; sheet++) Publish($"deep/{sheet}", $"calc-next=deep,{sheet + 1}");
        Assert.Throws<InvalidDataException>(() => GenericParser.ParseSheetToObject("deep", 1));
    }

    [Fact]
    public void A_cell_or_a_redirect_cannot_make_the_sheet_parser_request_any_other_address()
    {
        Publish("a/1", "calc-next=..,1");
        Assert.Throws<InvalidDataException>(() => GenericParser.ParseSheetToObject("a", 1));

        Publish("a/1", "calc-next=../x?y#,1");
        Publish("..%2Fx%3Fy%23/1", "name=inside");
        Assert.NotNull(GenericParser.ParseSheetToObject("a", 1)[""]?["next"]?["inside"]);

        Reply("a/1", $"302 Found\r\nLocation: http://{_server.LocalEndpoint}/feeds/b/1/public/values?alt=json", "");
        Publish("b/1");
        Assert.Throws<HttpRequestException>(() => GenericParser.ParseSheetToObject("a", 1));
    }

    [Fact]
    public void The_download_of_a_sheet_fails_when_the_service_does_not_answer_in_time()
    {
        SheetFeed.TimeLimit = TimeSpan.FromSeconds(0.1);
        Assert.Throws<TaskCanceledException>(() => GenericParser.ParseSheetToObject("silent", 1));
    }
}
