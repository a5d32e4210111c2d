/*
 * Runs the studio's data hooks against a local service and checks what users would notice: cached
 * runs, merged pages, unseen results, optimistic changes and error toasts. Before each test the
 * shared query client is emptied, a service is started and the owner signs in. A test then mounts
 * hooks, tells the service how to answer the next request to a path, and compares the hook's data
 * or the stubbed toast with what is expected. An instruction to the service has to come before the
 * call that it should affect.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { studioOf } from "../../../local-service/studio/records";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { connectUploads } from "../../../test/uploads";
import { useStudioBrandKit, useUpdateStudioBrandKit } from "./brand/api";
import { studioKeys } from "./query-keys";
import { requestStudioFinishNotice, useCreateStudioRun } from "./runs/actions";
import { useStudioRecentRuns, useStudioRunHistory } from "./runs/api";
import {
  useDeleteStudioSocialPreset,
  useSaveStudioSocialPreset,
  useStudioSocialPresets,
} from "./samples/social-presets";
import { uploadStudioInputImage } from "./upload-input";

// Screen focus gets a fixed answer, because the hooks are mounted here without a navigator around
// them.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  // The client is one instance for the whole module, so data cached by the previous test would
  // otherwise be served to the next.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // Spying on a method that is already spied on returns the same spy with its old calls, which
  // would break the check that no toast was shown.
  toast.mockClear();
});

/**
 * The fixed `idempotencyKey` is what makes a second submission the same order; a test that needs a
 * different order overrides it.
 */
const ORDER = {
  operationType: "REMOVE_BG",
  inputAssetId: "picture-cookware",
  removeBgMode: "white",
  idempotencyKey: "k1",
} as const;

test("a run is at hand at once, and the same order twice is one run", async () => {
  const create = mountHook(() => useCreateStudioRun({ announceStart: false }));
  const first = await act(() => create.current.mutateAsync(ORDER));
  // Read straight from the cache without waiting, so the mutation itself must have stored the run
  // under its key.
  expect(queryClient.getQueryData(studioKeys.run(first.id))).toMatchObject({ status: "QUEUED" });
  const again = await act(() => create.current.mutateAsync(ORDER));
  expect(again.id).toBe(first.id);
  expect(toast).not.toHaveBeenCalled();
  // A run that was just created answers `false` and an id that this test never received answers
  // `null`; neither rejects.
  await expect(requestStudioFinishNotice(first.id)).resolves.toBe(false);
  await expect(requestStudioFinishNotice(999)).resolves.toBeNull();

  // The new key `k2` makes this a fresh order. Its rejection is swallowed so that the toast can be
  // examined, which must show the Persian fallback and not the service's "Bad gateway".
  app.service.next("/v0/assets/studio/runs", { refuse: "Bad gateway" });
  await act(() => create.current.mutateAsync({ ...ORDER, idempotencyKey: "k2" }).catch(() => {}));
  expect(toast).toHaveBeenCalledWith({
    type: "error",
    text1: "خطا",
    text2: "خطا در شروع عملیات استودیو",
  });
});

test("a run that a new one has pushed onto the next page stands in the history once", async () => {
  app.service.enter("many products");
  await app.signIn("owner");
  const history = mountHook(useStudioRunHistory);
  await waitFor(() => expect(history.current.runs).toHaveLength(24));
  const create = mountHook(() => useCreateStudioRun({ announceStart: false }));
  // Suppress the automatic refetch, so that only the second page is loaded after the new run has shifted the others.
  const following = jest.spyOn(queryClient, "invalidateQueries").mockResolvedValue();
  await act(() => create.current.mutateAsync(ORDER));
  // Restored before the next page is fetched, so that invalidation is silent only while the run is
  // being created.
  following.mockRestore();
  await act(() => history.current.fetchNextPage());
  await waitFor(() => expect(history.current.data?.pages).toHaveLength(2));
  // Two pages of 24 rows make 48, but the run that moved from the end of the first page to the
  // start of the second is in both, so 47 remain.
  expect(history.current.runs).toHaveLength(47);
});

test("a run that was opened while it was being made is no news where it was opened from", async () => {
  const create = mountHook(() => useCreateStudioRun({ announceStart: false }));
  const { id } = await act(() => create.current.mutateAsync(ORDER));
  // The hook is mounted twice because `forget` must affect only the instance it is called on; the
  // second one shows that the news did arrive.
  const [opened, watching] = [mountHook(useStudioRecentRuns), mountHook(useStudioRecentRuns)];
  await waitFor(() => expect(opened.current.activeIds).toEqual([id]));
  act(() => opened.current.forget(id));

  // Ending every attempt now lets the next fetch find the run finished without waiting for real
  // time to pass.
  for (const attempt of studioOf(app.service.at("naroon")).runs[0].attempts) attempt.endsAt = Date.now();
  await act(() => watching.current.refetch());
  await waitFor(() => expect([...watching.current.unseen]).toEqual([id]));
  // Checked after the other instance has seen the finish, since an empty set before that would
  // prove nothing.
  expect([...opened.current.unseen]).toEqual([]);
});

test("a change of the brand shows at once and goes back when it is refused", async () => {
  const kit = mountHook(useStudioBrandKit);
  await waitFor(() => expect(kit.current.data?.showPhone).toBe(false));
  const update = mountHook(useUpdateStudioBrandKit);
  // The delay of 200 ms holds the refusal back long enough for the optimistic `true` to be
  // observed before it returns to `false`.
  app.service.next("/v0/assets/studio/brand-kit", { method: "PUT", slow: 200, refuse: "ذخیره نشد" });
  act(() => update.current.mutate({ showPhone: true }));
  await waitFor(() => expect(kit.current.data?.showPhone).toBe(true));
  await waitFor(() => expect(kit.current.data?.showPhone).toBe(false));
  expect(toast).toHaveBeenCalledWith({ type: "error", text1: "برند من", text2: "ذخیره نشد" });
});

const PRESETS = "/v0/assets/studio/social-presets";

test("samples of the last time stand in until the new ones have come; a saved prompt joins them once", async () => {
  const samples = mountHook(() => useStudioSocialPresets("STORY"));
  await waitFor(() => expect(samples.current.isPlaceholderData).toBe(false));
  await waitFor(() => expect(samples.current.data?.samples[0].previewUrl).toMatch(/^http/));
  // With the query cache emptied, samples that appear at once on the next mount must come from a
  // copy kept outside it.
  queryClient.clear();
  const later = mountHook(() => useStudioSocialPresets("STORY"));
  expect(later.current.data?.samples).toHaveLength(8);
  expect(later.current.isPlaceholderData).toBe(true);

  const save = mountHook(useSaveStudioSocialPreset);
  const saveLight = () => save.current.mutateAsync({ title: "نور گرم", designPrompt: "نور عصر" });
  const before = later.current.data?.myPrompts ?? [];
  // The first save fails and the second repeats it with the same title and prompt. The list may
  // grow by one only, so a repeat must not leave two copies.
  app.service.next(PRESETS, { method: "POST", lost: true });
  await act(() => expect(saveLight()).rejects.toThrow());
  await act(saveLight);
  await waitFor(() => expect(later.current.data?.myPrompts).toHaveLength(before.length + 1));
  const [{ id, title }] = later.current.data?.myPrompts ?? [];
  expect(title).toBe("نور گرم");

  // The service may send a null payload after a deletion, and leave out an empty list.
  const remove = mountHook(useDeleteStudioSocialPreset);
  const answer = (payload: unknown) => ({ change: () => ({ success: true, payload }) });
  app.service.next(`${PRESETS}/${id}`, { method: "DELETE", ...answer(null) });
  // This reply has no `myPrompts`, yet the hook must still give an empty array and keep the eight
  // samples.
  app.service.next(PRESETS, answer({ samples: later.current.data?.samples }));
  await act(() => remove.current.mutateAsync(id));
  await waitFor(() => expect(later.current.data?.myPrompts).toEqual([]));
  expect(later.current.data?.samples).toHaveLength(8);
});

test("a photo does not follow the user into another shop", async () => {
  const network = connectUploads(app.service);
  const upload = uploadStudioInputImage({ uri: "data:image/jpeg;base64,AAAA" });
  // The upload was called but not awaited, so it has already noted the first shop when the store
  // changes here. The check before sending then rejects, and nothing reaches the network.
  useBusinessStore.setState({ currentBusinessId: "another" });
  await expect(upload).rejects.toThrow("فروشگاه تغییر کرده است");
  expect(network.sent).toEqual([]);
});
