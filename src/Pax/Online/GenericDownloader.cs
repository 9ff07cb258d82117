using System.Collections;
using Pax.Engine;

namespace Torvane.Online;

/// <summary>Fetches a text from a plain address, again at once when no answer comes.</summary>
public sealed class GenericDownloader(World world, Http http)
{
    /// <summary>Ends what runs, without any callback.</summary>
    public void StopEngine() => world.Routines.StopAll(this);

    /// <summary>Calls back one of the two; the failure with the status, which is 0 when there was no answer.</summary>
    /// <param name="retries">How often it is tried. Without any try nothing happens.</param>
    public void DownloadText(string url, int retries, Action<string> onOk, Action<int> onFail)
    {
        if (retries > 0) world.Routines.Start(Download(url, retries, onOk, onFail), this);
    }

    private IEnumerator Download(string url, int retries, Action<string> onOk, Action<int> onFail)
    {
        HttpAnswer answer;
        do
        {
            using var transfer = http.Download(url);
            while (!transfer.IsDone) yield return null;
            answer = transfer.Answer;
            if (!answer.HasResponse) world.Log.Error($"ERROR DOWNLOADING {url} Pending retries: {retries}");
        }
        while (!answer.HasResponse && --retries > 0);

        // A page that tells of an error is not what was asked for.
        if (answer.Status is >= 200 and < 300) onOk(answer.Text);
        else onFail(answer.Status);
    }
}
