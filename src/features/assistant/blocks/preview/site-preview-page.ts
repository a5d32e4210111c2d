type PreviewPage = { previewUrl: string; previewOrigin: string };

/** No text of ours can end the script that it stands in. */
const literal = (text: string) => JSON.stringify(text).replaceAll("<", "\\u003c");

/**
 * The page that the app's web view loads: it frames the preview, asks until the preview answers, and tells the app
 * how that went. Only the frame itself, at its own origin, is listened to.
 */
export const sitePreviewPage = ({ previewUrl, previewOrigin }: PreviewPage): string => `<!doctype html>
<html lang="fa" dir="rtl">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="referrer" content="no-referrer">
<style>
html, body { margin: 0; height: 100%; background: #fff; }
iframe { position: fixed; inset: 0; width: 100%; height: 100%; margin: 0; border: 0; background: #fff; }
</style>
</head>
<body>
<iframe title="پیش‌نمایش سایت"></iframe>
<script>
(function () {
  var previewUrl = ${literal(previewUrl)};
  var previewOrigin = ${literal(previewOrigin)};
  var frame = document.querySelector("iframe");
  var settled = false;
  var pings = 0;
  var timer;
  function settle(type) {
    if (settled) return;
    settled = true;
    clearInterval(timer);
    window.ReactNativeWebView.postMessage(JSON.stringify({ type: type }));
  }
  window.addEventListener("message", function (event) {
    if (event.origin !== previewOrigin || event.source !== frame.contentWindow) return;
    var type = event.data && event.data.type;
    if (type === "READY" || type === "PONG") settle("READY");
    if (type === "PREVIEW_ERROR") {
      settled = false;
      settle(type);
    }
  });
  frame.src = previewUrl;
  timer = setInterval(function () {
    pings += 1;
    if (pings > 100) settle("TIMEOUT");
    else frame.contentWindow.postMessage({ type: "PING" }, previewOrigin);
  }, 300);
})();
</script>
</body>
</html>`;
