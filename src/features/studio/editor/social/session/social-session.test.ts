/*
 * Drives the whole session hook against a local service that stands in for the server. The tests
 * call actions inside `act`, then check the hook's state, the stored drafts, the service's runs
 * and how many requests were sent. `app.service.next` sets up how a coming request to a path
 * behaves, such as failing or answering slowly, which is how failures and late responses are
 * produced. Stores and service are renewed before each test, so order does not matter.
 */
import { act, waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { studioOf } from "../../../../../../local-service/studio/records";
import { startService } from "../../../../../../test/service";
import { mountHookWithToasts } from "../../../../../../test/with-toasts";
import { useStudioDraftStore } from "../../../drafts/drafts-store";
import { useStudioHomeCacheStore } from "../../../home/home-cache-store";
import { useSocialSession } from "./use-social-session";

// Jest lifts this call above the imports, so the hook already gets the replacement. No router is
// mounted here, and the screen counts as focused.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

let app: ReturnType<typeof startService>;

// The query client and the stores live outside the tests and would carry data over. A leftover
// draft would even be restored, because the tests share one `draftKey`. Signing in must come
// before the access refresh.
beforeEach(async () => {
  jest.spyOn(Toast, "show").mockReturnValue("");
  queryClient.clear();
  useStudioDraftStore.setState({ drafts: {}, socialPreferences: {} });
  useStudioHomeCacheStore.setState({ socialPresets: {} });
  app = startService();
  await app.signIn("owner");
  await useAccessStore.getState().refresh(OPTIONS.businessId);
});

const PHOTO = { id: "picture-cookware", url: "/cookware" };
const OPTIONS = { businessId: "naroon", draftKey: "draft", launchFormat: "POST" } as const;
const open = (more: Partial<Parameters<typeof useSocialSession>[0]> = {}) =>
  mountHookWithToasts(() => useSocialSession({ ...OPTIONS, ...more })).result;
/**
 * Compares only the end of each recorded call, so whatever stands before the path is ignored.
 */
const sent = (path: string) => app.calls().filter((call) => call.endsWith(path)).length;
const runs = () => studioOf(app.service.at("naroon")).runs;

/**
 * Waits until building is allowed, because the chosen preset is unknown until the list has loaded
 * and a press before that sends nothing.
 */
async function openWithPhoto() {
  const session = open({ launchPresetId: "post-sun" });
  act(() => session.current.uploads.setSourceImages([PHOTO]));
  await waitFor(() => expect(session.current.isBuildAllowed).toBe(true));
  return session;
}

test("a refused order is sent again with the same text and key, a changed one is written anew", async () => {
  const before = runs().length;
  const session = await openWithPhoto();
  // Makes the first order fail after its text was written, so the second press has a text to
  // reuse.
  app.service.next("/v0/assets/studio/runs", { method: "POST", lost: true });
  await act(() => session.current.build());
  expect(session.current.state).toMatchObject({ runId: null, buildProgress: { phase: "failed" } });

  await act(() => session.current.build());
  await waitFor(() => expect(session.current.run?.generations[0].candidates).toHaveLength(2));
  // One prepared text for two presses shows that the second reused it, and one additional run
  // shows that the repeat made no duplicate.
  expect(sent("content/prepare")).toBe(1);
  expect(runs()).toHaveLength(before + 1);
  expect(session.current.isUnfinished).toBe(false);
});

test("a post is not made without the look that was chosen, however late the looks come", async () => {
  const looks = "/v0/assets/studio/social-presets";
  app.service.next(looks, { refuse: "فعلاً نمی‌شود" });
  const session = open({ launchPresetId: "post-sun" });
  act(() => {
    session.current.uploads.setSourceImages([PHOTO]);
    session.current.set({ additionalPromptOpen: true, additionalPrompt: "روشن" });
  });
  await waitFor(() => expect(session.current.presets.isError).toBe(true));
  // The draft itself passes its check, so the missing preset is what holds the build back.
  expect(session.current).toMatchObject({ draftCheck: { ok: true }, isBuildAllowed: false });
  app.service.next(looks, { slow: 100 });
  // `void` keeps the promise from `act`, so the list is still loading when `build` is called on
  // the next line.
  act(() => void session.current.presets.refetch());
  await act(() => session.current.build());
  expect(sent("content/prepare")).toBe(0);
  await waitFor(() => expect(session.current.isBuildAllowed).toBe(true));
  await act(() => session.current.build());
  expect(runs()[0].input).toMatchObject({ promptPresetId: "post-sun", prompt: "روشن" });
});

test("what the user tells of the first photo is work, what the editor found itself is not", () => {
  const session = open({ initialAssetId: PHOTO.id, initialAssetUrl: PHOTO.url });
  const sourceContext = { productId: 1, name: "قابلمه", details: "", inputAssetIds: [PHOTO.id] };
  // Name and details equal those in `sourceContext`, and the photo is the launch photo, so nothing
  // counts as the user's work. Changing the details from empty to a word below makes the two
  // differ.
  act(() => session.current.set({ sourceContext, products: [sourceContext] }));
  expect(session.current.isUnfinished).toBe(false);
  act(() => session.current.set({ products: [{ ...sourceContext, details: "مسی" }] }));
  expect(session.current.isUnfinished).toBe(true);
});

test("photos that come while the text is written stay out of the picture", async () => {
  const session = await openWithPhoto();
  app.service.next("/v0/assets/studio/content/prepare", { slow: 50 });
  await act(async () => {
    // Not awaited yet, so the second photo is added while the slow text request is under way. The
    // order was fixed at the press and keeps one photo.
    const built = session.current.build();
    session.current.uploads.setSourceImages((now) => [...now, { id: "picture-textiles", url: "/t" }]);
    await built;
  });
  expect(runs()[0].input).toMatchObject({ inputAssetIds: [PHOTO.id], promptPresetId: "post-sun" });
});

test("a text that breaks a limit is written again at the next press", async () => {
  const session = await openWithPhoto();
  // Three letters repeated 100 times give 300 characters, above the 250 named in the expected
  // message.
  const details = "الف".repeat(100);
  act(() => session.current.set({ products: [{ name: "قابلمه", details, inputAssetIds: [PHOTO.id] }] }));
  await act(() => session.current.build());
  expect(session.current.state.statusMessage).toBe("هر نکته روی تصویر باید حداکثر ۲۵۰ نویسه باشد.");
  await act(() => session.current.build());
  // The refused text is not reused, so the second press asks for a new one.
  expect(sent("content/prepare")).toBe(2);
});

test("a text that is still being written is dropped with its project; the work before is found again", async () => {
  const session = await openWithPhoto();
  // The draft is not stored at once. Without this wait, the second session could open before there
  // is anything to restore.
  await waitFor(() => expect(useStudioDraftStore.getState().drafts.draft).toBeDefined());
  expect(open().current.uploads.sourceImages).toMatchObject([PHOTO]);

  app.service.next("/v0/assets/studio/content/prepare", { slow: 50 });
  await act(async () => {
    // The new project starts while the text is being written, so the response arrives for a
    // project that is no longer open and must change nothing.
    const built = session.current.build();
    session.current.startNewProject();
    await built;
  });
  expect(session.current.state).toMatchObject({ content: null, buildProgress: null, isPreparing: false });
  expect(useStudioDraftStore.getState().drafts.draft).toBeUndefined();
});

test("the next version starts from the picture whose text was written, wherever the user has turned to", async () => {
  const [post] = runs().filter(({ input }) => input.socialFormat === "POST");
  const session = open({ launchRunId: post.id });
  await waitFor(() => expect(session.current.run).not.toBeNull());
  const base = session.current.run?.generations[0].candidates[0].id ?? "";
  // The spaces around the prompt are deliberate: `versionPrompt` must come back trimmed, while the
  // lookup goes by picture id.
  act(() => session.current.set({ nextPrompts: { [base]: " زمینه آبی " } }));
  await act(() => session.current.prepareVersion());
  expect(session.current.state).toMatchObject({ isSheetOpen: true, versionPrompt: "زمینه آبی" });
  const content = { headline: "عسل تازه", highlights: [" یک ", " "], caption: "" };
  act(() => session.current.editContent(content));
  act(() => session.current.set({ isSheetOpen: false }));
  await act(() => session.current.prepareVersion());
  // The edit returns exactly as typed, blank highlight included, since trimming happens only on
  // sending. The request count stays at one because the kept text was found.
  expect(session.current.state.content).toEqual(content);
  expect(sent("content/prepare")).toBe(1);

  await act(() => session.current.applyContentSheet());
  // The selection moves from 0 to 1 by itself when the new version arrives.
  await waitFor(() => expect(session.current.state.selectedIndex).toBe(1));
  // `post` is the service's own record, so the second attempt shows up on it. The highlights were
  // trimmed on the way: " یک " lost its spaces and the blank line is gone.
  expect(post.attempts[1]).toMatchObject({
    version: 2,
    prompt: "زمینه آبی",
    content: { headline: "عسل تازه", highlights: ["یک"] },
  });
});
