/*
 * Lets upload code run against the in-process service, with progress and abort. A request collects
 * its URL and headers, goes out in `send`, and ends in `finish` by load, error or abort. All
 * requests share the returned `network`, where a test can cut the connection or read the URLs.
 */
import type { Service } from "../local-service/service";

/** Replaces `XMLHttpRequest`, which uploads use to report progress, with one for a service in the same process. */
export function connectUploads(service: Service) {
  const network = {
    isDown: false,
    /** The URLs of all requests so far. */
    sent: [] as string[],
  };

  class InProcessRequest {
    upload: { onprogress?: (event: { lengthComputable: boolean; loaded: number; total: number }) => void } =
      {};
    timeout = 0;
    status = 0;
    responseText = "";
    onload?: () => void;
    onerror?: () => void;
    onabort?: () => void;
    onloadend?: () => void;
    private readonly headers: Record<string, string> = {};
    private url = "";
    private isOver = false;

    open(_: string, url: string) {
      this.url = url;
    }
    setRequestHeader(name: string, value: string) {
      this.headers[name] = value;
    }
    abort() {
      this.finish(this.onabort);
    }
    async send(body: FormData) {
      network.sent.push(this.url);
      // Keeps handlers from running inside the call to `send`, as on a real network.
      await Promise.resolve();
      if (network.isDown) return this.finish(this.onerror);
      this.upload.onprogress?.({ lengthComputable: true, loaded: 1, total: 1 });
      const response = await service.request(this.url, { method: "POST", headers: this.headers, body });
      const text = await response.text();
      // After an abort during the wait, the late answer must not set a status or call `onload`,
      // though the service has handled the request.
      if (this.isOver) return;
      this.status = response.status;
      this.responseText = text;
      this.finish(this.onload);
    }
    /**
     * Only the first ending counts, and `onloadend` follows its event.
     */
    private finish(event?: () => void) {
      if (this.isOver) return;
      this.isOver = true;
      event?.();
      this.onloadend?.();
    }
  }

  globalThis.XMLHttpRequest = InProcessRequest as unknown as typeof XMLHttpRequest;
  return network;
}
