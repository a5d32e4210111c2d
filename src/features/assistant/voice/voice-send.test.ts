/*
 * Takes voice messages through the store from start to ready, failed, retried or cancelled, with a
 * test service and network behind it. Each test starts a recording, waits until its entry in the
 * store reaches the expected state, and only then calls the next action. Uploads finish in their
 * own time, so entries are looked up again by id.
 */
import { waitFor } from "@testing-library/react";
import { useAuthStore } from "@/core/session/auth-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { startService } from "../../../../test/service";
import { connectUploads } from "../../../../test/uploads";
import { getRecordedVoiceMeta } from "./upload-voice";
import { type VoiceSend, type VoiceSendInput, voiceSendAssetIds, voiceSendContent } from "./voice-send";
import { useVoiceSendStore } from "./voice-send-store";

const { service, signIn } = startService();
const network = connectUploads(service);
const store = useVoiceSendStore.getState;

const recording: VoiceSendInput = {
  chatId: null,
  uri: "data:audio/m4a;base64,AAAA",
  fileName: "voice.m4a",
  mimeType: "audio/m4a",
  durationMs: 4200,
  waveform: [20, 100],
  attachments: [
    { localId: "photo", uri: "data:image/jpeg;base64,AAAA", name: "photo.jpg", mimeType: "image/jpeg" },
  ],
  barcodes: ["123"],
};

/**
 * Compares only the given fields, then returns the entry as it is at that moment, so that later
 * steps can use its id and assets.
 */
const becomes = async (id: string, fields: Partial<VoiceSend>) => {
  await waitFor(() => expect(store().sends[id]).toMatchObject(fields));
  return store().sends[id];
};

beforeEach(async () => {
  service.enter("sample shop");
  await signIn("owner");
  jest.spyOn(console, "error").mockImplementation(() => {});
  jest.spyOn(console, "warn").mockImplementation(() => {});
  network.isDown = false;
  // Cleared after signing in, so that the count in a test covers that test's own uploads.
  network.sent.length = 0;
  useAssetStore.setState({ chats: {} });
});
afterEach(async () => {
  await useAuthStore.getState().clearAuthState();
  jest.restoreAllMocks();
});

test("a recording is ready once it and its attachments are up", async () => {
  const send = await becomes(store().start(recording).id, { status: "ready" });
  expect(voiceSendContent(send)).toBe("فروش این هفته چقدر بود؟\n\nبارکدهای اسکن‌شده: 123");
  const [voiceId, ...attached] = voiceSendAssetIds(send);
  expect(attached).toEqual([send.attachments[0].assetInfo?.assetId]);
  expect(getRecordedVoiceMeta(voiceId)).toEqual({
    uri: recording.uri,
    waveform: [20, 100],
    durationMs: 4200,
  });

  store().markSending(send.id);
  store().fail(send.id, "send", "نرفت");
  store().retry(send.id);
  expect(store().sends[send.id].status).toBe("ready");
  // One recording and one photo make two uploads: the retry after a failed send went back to
  // `ready` without uploading either again.
  expect(network.sent).toHaveLength(2);
});

test("a lost connection is waited for; what the server refused is not", async () => {
  network.isDown = true;
  const lost = await becomes(store().start({ ...recording, attachments: [] }).id, {
    status: "failed",
    awaitingConnection: true,
  });
  // The connection must be back before the second start, so that this failure comes from the
  // service's refusal.
  network.isDown = false;
  service.next("/v0/assets/upload", { refuse: "حجم فایل زیاد است" });
  const refused = await becomes(store().start({ ...recording, attachments: [] }).id, { status: "failed" });
  expect(refused).toMatchObject({ error: "حجم فایل زیاد است", awaitingConnection: false });

  // Both sends have failed by now, but only the first has `awaitingConnection` set, so only that
  // one may become ready.
  store().resumeAfterReconnect();
  await becomes(lost.id, { status: "ready" });
  expect(store().sends[refused.id].status).toBe("failed");
});

test("a cancelled message gives its attachments back to the composer", async () => {
  const send = await becomes(store().start(recording).id, { status: "ready" });
  store().cancel(send.id);
  expect(store().sends).toEqual({});
  expect(useAssetStore.getState().chats[""].assets).toMatchObject([{ id: "photo", status: "uploaded" }]);
});
