import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { queryClient } from "@/core/query-client";
import { startService } from "../../../../../test/service";
import { connectUploads } from "../../../../../test/uploads";
import { chatKeys } from "../../chats/chat-keys";
import { goalChatApi } from "../../goals/api";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { answerBlock } from "./answer-block";
import { blockUploadItems, uploadBlockPhoto } from "./upload-block-photo";

const blocks = () => useGoalChatStore.getState();

async function openGoal(code: string) {
  const app = startService();
  await app.signIn("owner");
  const { chatId } = await goalChatApi.open(code);
  const readBlockId = async () => {
    const reply = await app.service.fetch(
      new Request(`http://localhost/v0/chats/${chatId}`, { headers: app.service.session("owner").headers }),
    );
    const { payload } = await reply.json();
    return payload.messages.at(-1).blocks[0].id as string;
  };
  const path = async () => `/v0/chats/${chatId}/blocks/${await readBlockId()}/answer`;
  return { app, chatId, readBlockId, path };
}

test("an answer goes out once, and one that is refused can be given again", async () => {
  const { app, chatId, readBlockId, path } = await openGoal("setup_payment");
  const target = { chatId, blockId: await readBlockId() };
  const answer = { action: "submit", values: { values: ["card"] } } as const;
  blocks().patchDraft(target.blockId, { selected: ["card"] });

  app.service.next(await path(), { refuse: { status: 200, message: "الان نمی‌شود." } });
  expect(await answerBlock(queryClient, target, answer)).toBe(false);
  expect(blocks().errors[target.blockId]).toBe("الان نمی‌شود.");
  expect(blocks().drafts[target.blockId]).toEqual({ selected: ["card"] });

  const presses = [answerBlock(queryClient, target, answer), answerBlock(queryClient, target, answer)];
  expect(await Promise.all(presses)).toEqual([true, false]);
  expect(app.calls().filter((call) => call.endsWith("/answer"))).toHaveLength(2);
  expect(blocks()).toMatchObject({ errors: {}, drafts: {}, submitting: {} });

  // The block is already answered, as if from the web panel: answering again must fail and refetch the chat.
  queryClient.setQueryData(chatKeys.detail(String(chatId)), { id: chatId, messages: [] });
  expect(await answerBlock(queryClient, target, answer)).toBe(false);
  expect(queryClient.getQueryState(chatKeys.detail(String(chatId)))?.isInvalidated).toBe(true);
});

test("the answer that opens the shop ends its setup mode", async () => {
  const { app, chatId, readBlockId } = await openGoal("store_setup");
  app.service.at("naroon").business.access = "setup";
  await useSetupModeStore.getState().refresh("naroon");
  while (useSetupModeStore.getState().statusByBusiness.naroon === "setup") {
    const target = { chatId, blockId: await readBlockId() };
    expect(await answerBlock(queryClient, target, { action: "submit", values: {} })).toBe(true);
  }
  expect(blocks().snapshots[chatId]).toMatchObject({ done: 8, total: 8 });
});

test("a photo that was taken away while it went up does not come back", async () => {
  const app = startService();
  await app.signIn("owner");
  const network = connectUploads(app.service);
  const photo = { uri: "data:image/png;base64,AAAA", fileName: "chai.png", mimeType: "image/png" };
  const items = () => blockUploadItems(blocks().drafts.photos);

  await uploadBlockPhoto("photos", photo, "product");
  expect(items()).toMatchObject([{ status: "done", assetId: expect.anything() }]);

  const second = uploadBlockPhoto("photos", photo, "product");
  const [kept, removed] = items();
  expect(removed.status).toBe("uploading");
  blocks().updateDraft("photos", () => ({ items: [kept] }));
  await second;
  expect(items()).toEqual([kept]);

  network.isDown = true;
  jest.useFakeTimers();
  const third = uploadBlockPhoto("photos", photo, "product");
  await jest.runAllTimersAsync();
  await third;
  jest.useRealTimers();
  expect(items()[1]).toMatchObject({ status: "failed", error: "خطا در اتصال به سرور" });
});
