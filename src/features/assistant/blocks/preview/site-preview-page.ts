type PreviewPage = { previewUrl: string; previewOrigin: string };

/** Returns a JavaScript string literal. "<" is escaped, so that a text with "</script>" cannot end the script. */
const literal = (text: string) => JSON.stringify(text).replaceAll("<", "\\u003c");

/**
 * The HTML page for the app's web view. It loads the preview in an iframe, pings the preview until it answers or 30
 * seconds have passed, and reports "READY", "PREVIEW_ERROR" or "TIMEOUT" to the app. It accepts only messages that
 * come from that iframe and have the preview's origin.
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
