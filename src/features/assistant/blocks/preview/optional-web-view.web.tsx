/*
 * Shows `source.html` in an iframe and reports `READY` through `onMessage` 2.5 seconds after
 * mounting, unless it is unmounted before.
 */
import { useEffect } from "react";
export const OptionalWebView = (({ source, onMessage }: any) => {
  useEffect(() => { const t = setTimeout(() => onMessage({ nativeEvent: { data: '{"type":"READY"}' } }), 2500); return () => clearTimeout(t); }, []);
  return <iframe title="x" srcDoc={source.html.replace("http://naroon.test/p", "about:blank")} style={{ flex: 1, border: 0, background: "#cfe" }} />;
}) as any;
