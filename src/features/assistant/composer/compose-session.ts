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

/** If it returns false, or a promise that resolves to false or rejects, the composer restores the message. */
export type OnSend = (text: string, assetIds?: string[], barcodes?: string[]) => unknown;

/** The current state of the composer: its contents, and whether it can send them. */
export type ComposerNow = {
  /** The key of the composer's files and barcodes in their stores. */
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

/** Sends the contents of a composer, once the uploads of its files have finished. */
export class ComposeSession {
  private isWaiting = false;
  /** Changes when a wait for uploads starts or is cancelled, so that only the latest wait may send. */
  private wait = 0;
  /** The composer's text after a failed message was last restored. */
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

  /** For the composer's unmount: a message that still waits for uploads is not sent, so tell the user. */
  leave = () => {
    // After a sign-out or a switch to another business, the files are already gone.
    if (this.isWaiting && getDraftAssets(this.screen.now().key).length > 0) {
      Toast.show({
        type: "warning",
        text1: "پیام هنوز ارسال نشده است",
        text2: "آپلود پیوست تمام نشده بود. پیام در همان گفتگو مانده است.",
      });
    }
    this.endWait();
  };

  /** Cancels the wait for uploads: on a second tap on "send", when a file is removed and when the composer unmounts. */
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
        // Put the message below those restored before it, to keep their order. But if the user has typed something
        // since then, put it above the whole text.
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
