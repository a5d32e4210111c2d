/*
 * Holds the voice messages being sent and uploads their audio and attachments. A message starts as
 * uploading and becomes ready once all its files are stored; the marking actions then move it to
 * sending and sent. A failure at either step keeps the message, so that a retry can reuse what was
 * already uploaded. Abort controllers and timers live in a map outside the store's state, and
 * updates for a message that was removed are dropped.
 */
import { create } from "zustand";
import { getUserFacingErrorMessage } from "@/core/errors";
import { clearOnSwitch } from "@/core/session/belongings";
import { generateUuidV7 } from "@/domain/uuid";
import { startAttachmentUpload } from "@/media/uploads/attachment-uploads";
import { UploadConnectionError } from "@/media/uploads/upload-file";
import { giveBackAttachments } from "./give-back-attachments";
import { uploadFailure, uploadVoice } from "./upload-voice";
import {
  attachmentAssetId,
  type VoiceSend,
  type VoiceSendAttachment,
  type VoiceSendInput,
} from "./voice-send";

const SLOW_MS = 15_000;
const ATTACHMENTS_KEY = "voice-send-attachments";
const WAITS_FOR_CONNECTION = "اینترنت قطع شد. با برگشتن اتصال دوباره ارسال می‌شود.";

type VoiceSendStore = {
  /** By id. Not persisted. */
  sends: Record<string, VoiceSend>;
  start: (input: VoiceSendInput) => VoiceSend;
  attachChat: (id: string, chatId: number) => void;
  markSending: (id: string) => void;
  markSent: (id: string) => void;
  fail: (id: string, step: "upload" | "send", error: string, awaitingConnection?: boolean) => void;
  retry: (id: string) => void;
  resumeAfterReconnect: () => void;
  /** Removes the message and returns its attachments to the composer. */
  cancel: (id: string) => void;
  remove: (id: string) => void;
};

type Upload = { controller: AbortController; slowTimer: ReturnType<typeof setTimeout> };

/**
 * Running uploads by message id, with at most one entry for each message.
 */
const uploads = new Map<string, Upload>();

/**
 * Does nothing for an id without an upload. The abort signal covers the voice file only;
 * attachment uploads run on, and a cancelled message hands them back to the composer.
 */
function stopUpload(id: string) {
  const upload = uploads.get(id);
  uploads.delete(id);
  clearTimeout(upload?.slowTimer);
  upload?.controller.abort();
}

export const useVoiceSendStore = create<VoiceSendStore>()((set, get) => {
  const find = (id: string): VoiceSend | undefined => get().sends[id];
  // Ignores unknown ids, so a late upload result or timer cannot bring back a removed message.
  const change = (id: string, fields: Partial<VoiceSend>) =>
    set(({ sends }) => (sends[id] ? { sends: { ...sends, [id]: { ...sends[id], ...fields } } } : {}));
  const remove = (id: string) =>
    set(({ sends }) => {
      const { [id]: _, ...others } = sends;
      return { sends: others };
    });

  async function uploadAttachment(id: string, { localId, uri, name, mimeType }: VoiceSendAttachment) {
    try {
      const assetInfo = await startAttachmentUpload(ATTACHMENTS_KEY, localId, { uri, name, mimeType });
      // Reads the message again after the wait, because attachments upload in parallel and an
      // older copy would undo the results of the others.
      const attachments = find(id)?.attachments.map((attachment) =>
        attachment.localId === localId ? { ...attachment, assetInfo } : attachment,
      );
      if (attachments) change(id, { attachments });
    } catch (error) {
      throw uploadFailure(error, "آپلود پیوست ناموفق بود");
    }
  }

  async function upload(id: string) {
    const send = find(id);
    if (!send) return;
    // Ends an earlier attempt first, so that two attempts never write to the same message.
    stopUpload(id);
    const controller = new AbortController();
    const { signal } = controller;
    const slowTimer = setTimeout(() => change(id, { slow: true }), SLOW_MS);
    uploads.set(id, { controller, slowTimer });
    change(id, {
      status: "uploading",
      slow: false,
      awaitingConnection: false,
      error: undefined,
      failedStep: undefined,
    });
    try {
      const missing = send.attachments.filter((attachment) => !attachmentAssetId(attachment));
      // Attachments start before the voice upload and run beside it. `allSettled` holds their
      // failures until they are examined below, so none becomes an unhandled rejection if the
      // voice fails first.
      const attached = Promise.allSettled(missing.map((attachment) => uploadAttachment(id, attachment)));
      // A retry after only an attachment failed skips the voice, which already has its asset.
      if (!send.assetId) {
        const voice = await uploadVoice(send, signal);
        if (!signal.aborted) change(id, voice);
      }
      const failure = (await attached).find((result) => result.status === "rejected");
      if (failure) throw failure.reason;
      if (!signal.aborted) change(id, { status: "ready", slow: false });
    } catch (error) {
      // An aborted attempt stays silent, as a cancel or a newer attempt now decides the status.
      if (signal.aborted) return;
      // Only a lost network is marked for automatic retry; other connection errors wait for the
      // user.
      const awaitingConnection = error instanceof UploadConnectionError && error.reason === "network";
      change(id, {
        status: "failed",
        failedStep: "upload",
        slow: false,
        awaitingConnection,
        error: awaitingConnection
          ? WAITS_FOR_CONNECTION
          : getUserFacingErrorMessage(error, "ارسال پیام صوتی ناموفق بود"),
      });
    } finally {
      clearTimeout(slowTimer);
      // A newer attempt may have registered under the same id, and its entry must survive this
      // cleanup.
      if (uploads.get(id)?.controller === controller) uploads.delete(id);
    }
  }

  return {
    sends: {},
    start: (input) => {
      const send: VoiceSend = {
        attachments: [],
        barcodes: [],
        ...input,
        id: generateUuidV7(),
        createdAt: new Date().toISOString(),
        status: "uploading",
        slow: false,
      };
      // The message must be stored first, since `upload` looks it up by id and returns if it is
      // absent.
      set(({ sends }) => ({ sends: { ...sends, [send.id]: send } }));
      void upload(send.id);
      return send;
    },
    attachChat: (id, chatId) => change(id, { chatId }),
    markSending: (id) => change(id, { status: "sending", error: undefined, failedStep: undefined }),
    markSent: (id) => change(id, { status: "sent" }),
    fail: (id, failedStep, error, awaitingConnection = false) => {
      if (failedStep !== "send") stopUpload(id);
      change(id, { status: "failed", failedStep, error, slow: false, awaitingConnection });
    },
    retry: (id) => {
      const send = find(id);
      // With every file stored, only the sending failed, so the message goes straight back to
      // ready without a new upload.
      if (send?.assetId && send.attachments.every(attachmentAssetId)) {
        change(id, { status: "ready", error: undefined, failedStep: undefined });
      } else {
        void upload(id);
      }
    },
    resumeAfterReconnect: () => {
      for (const { id, status, awaitingConnection } of Object.values(get().sends)) {
        // Both checks matter: a retry that goes straight to ready leaves `awaitingConnection` set,
        // and the status keeps it from being retried again.
        if (status === "failed" && awaitingConnection) get().retry(id);
      }
    },
    cancel: (id) => {
      // Read before the removal, because the attachments are needed afterwards.
      const send = find(id);
      stopUpload(id);
      remove(id);
      if (send) giveBackAttachments(send);
    },
    remove,
  };
});

clearOnSwitch("business", () => {
  // Uploads are stopped before the messages are cleared. Deleting map entries while iterating over
  // the keys is well defined in JavaScript.
  for (const id of uploads.keys()) stopUpload(id);
  useVoiceSendStore.setState({ sends: {} });
});
