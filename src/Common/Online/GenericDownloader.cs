using System.Collections;
using Pax.Engine;

namespace Torvane.Online;

/// <summary>Downloads texts over HTTP without a session or signature. If no answer comes, it tries again at once.</summary>
public sealed class GenericDownloader(World world, Http http)
{
    /// <summary>Cancels all downloads. None of their callbacks is called.</summary>
    public void StopEngine() => world.Routines.StopAll(this);

    /// <param name="retries">Largest number of attempts, the first included. If it is 0, nothing happens and no callback is called.</param>
    /// <param name="onFail">Gets the HTTP status of the answer, or 0 if no answer came.</param>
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
            retries--;
        }
        while (!answer.HasResponse && retries > 0);

        // With any other status the text is an error page, and not the content of the file.
        if (answer.Status is >= 200 and < 300) onOk(answer.Text);
        else onFail(answer.Status);
    }
}
