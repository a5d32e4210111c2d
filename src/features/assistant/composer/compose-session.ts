import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { getAttachmentUpload, isAwaitingConnection } from "@/media/uploads/attachment-uploads";
import {
  getDraftAssets,
  isAssetPending,
  rememberDraftAssets,
  uploadedAssetId,
} from "@/media/uploads/draft-assets";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

/** False, or a promise of it, means that the message was not taken: the composer gets it back. */
export type OnSend = (text: string, assetIds?: string[], barcodes?: string[]) => unknown;

/** What the composer shows and may do at the moment in which something happens. */
export type ComposerNow = {
  /** Of its files and barcodes. */
  key: string;
  text: string;
  disabled: boolean;
  onSend?: OnSend;
};

type Screen = {
  now: () => ComposerNow;
  setText: (change: (text: string) => string) => void;
  setWaiting: (isWaiting: boolean) => void;
};

const getBarcodes = (key: string) => useBarcodeStore.getState().chats[key]?.barcodes ?? [];

export const hasContent = ({ key, text }: Pick<ComposerNow, "key" | "text">) =>
  Boolean(text.trim()) || getDraftAssets(key).length > 0 || getBarcodes(key).length > 0;

/** Sends what stands in a composer, and waits for its files where they are still on their way up. */
export class ComposeSession {
  private isWaiting = false;
  /** Only the latest wait may send. */
  private wait = 0;
  /** What the composer got back last. */
  private returned = "";

  constructor(private readonly screen: Screen) {}

  pressSend = () => {
    const now = this.screen.now();
    if (!hasContent(now) || !now.onSend || now.disabled) return;
    if (this.isWaiting) return this.endWait();
    const drafts = getDraftAssets(now.key);
    if (drafts.some(({ status }) => status === "error")) return askForFailedFiles();
    if (!drafts.some(isAssetPending)) return this.sendNow();
    haptic.selection();
    void this.waitForFiles();
  };

  /** Also when a file is taken out, and when the composer goes. */
  endWait = () => {
    this.wait += 1;
    this.setWaiting(false);
  };

  private setWaiting(isWaiting: boolean) {
    if (this.isWaiting === isWaiting) return;
    this.isWaiting = isWaiting;
    this.screen.setWaiting(isWaiting);
  }

  private async waitForFiles() {
    this.wait += 1;
    const { wait } = this;
    this.setWaiting(true);
    for (;;) {
      const uploads = getDraftAssets(this.screen.now().key)
        .filter(isAssetPending)
        .flatMap(({ id }) => getAttachmentUpload(id) ?? []);
      if (uploads.length === 0) break;
      await Promise.allSettled(uploads);
      if (wait !== this.wait) return;
    }
    this.setWaiting(false);
    const unsent = getDraftAssets(this.screen.now().key).filter(({ status }) => status !== "uploaded");
    if (unsent.length === 0) {
      if (!this.screen.now().disabled) this.sendNow();
    } else if (!unsent.every(({ id }) => isAwaitingConnection(id))) {
      askForFailedFiles();
    }
  }

  private sendNow() {
    const { key, text, onSend } = this.screen.now();
    if (!onSend) return;
    const drafts = getDraftAssets(key);
    const scanned = getBarcodes(key);
    const assetIds = drafts.flatMap((draft) => uploadedAssetId(draft) ?? []);
    const barcodes = scanned.map(({ value }) => value);
    if (!text.trim() && assetIds.length === 0 && barcodes.length === 0) return;
    haptic.success();
    rememberDraftAssets(drafts);
    const result = onSend(
      text,
      assetIds.length > 0 ? assetIds : undefined,
      barcodes.length > 0 ? barcodes : undefined,
    );
    this.screen.setText(() => "");
    useAssetStore.getState().clearChat(key);
    useBarcodeStore.getState().clearChat(key);
    const giveBack = () => {
      this.screen.setText((shown) => {
        // Messages come back in the order in which they were sent; what was written since stands below them.
        const parts = shown === this.returned ? [shown, text] : [text, shown];
        this.returned = parts.filter((part) => part.trim()).join("\n");
        return this.returned;
      });
      useAssetStore.getState().restoreAssets(key, drafts);
      for (const { value, type } of scanned) useBarcodeStore.getState().addBarcode(key, value, type);
    };
    Promise.resolve(result).then((taken) => {
      if (taken === false) giveBack();
    }, giveBack);
  }
}

function askForFailedFiles() {
  haptic.error();
  Toast.show({
    type: "error",
    text1: "یکی از پیوست‌ها آپلود نشد",
    text2: "روی آن بزنید تا دوباره آپلود شود، یا حذفش کنید.",
  });
}
