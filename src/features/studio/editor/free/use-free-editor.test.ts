/*
 * Runs the real `useFreeEditor` hook against the local service to check what is ordered and when
 * an order is refused. One test follows the idempotency key through a lost answer, a remount and a
 * repeated order. The other checks that an unknown model id counts as no selection.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { studioOf } from "../../../../../local-service/studio/records";
import { startService } from "../../../../../test/service";
import { mountHookWithToasts } from "../../../../../test/with-toasts";
import { useStudioDraftStore } from "../../drafts/drafts-store";
import { useFreeEditor } from "./use-free-editor";

jest.mock("expo-router", () => ({ useIsFocused: () => true, useFocusEffect: () => {} }));

const LAUNCH = {
  sourceProductId: "",
  inputAssetId: "picture-cookware",
  inputAssetUrl: "/cookware",
  mode: "PRODUCT_STAGING",
  format: "",
  presetId: "",
  exampleId: "",
  modelId: "",
  runId: "",
};

let app: ReturnType<typeof startService>;
// The query cache and the draft store live outside the hook and outlast a test. Without this
// reset, a saved request key or a cached list could carry over into the next test.
beforeEach(async () => {
  jest.spyOn(Toast, "show").mockReturnValue("");
  queryClient.clear();
  useStudioDraftStore.setState({ imageDrafts: {} });
  app = startService();
  await app.signIn("owner");
});

test("an order without an answer stays the same order, also after a restart; a changed or repeated one is new", async () => {
  const { runs } = studioOf(app.service.at("naroon"));
  const before = runs.length;
  const open = () => mountHookWithToasts(() => useFreeEditor(LAUNCH));
  type Editor = ReturnType<typeof open>["result"];
  // Waits until `reason` is null, because `handleGenerate` only shows a toast while something is
  // missing. It then waits for exactly one more POST than before, which proves that this call sent
  // a request.
  const order = async (editor: Editor) => {
    await waitFor(() => expect(editor.current.reason).toBeNull());
    const sent = app.calls().filter((call) => call === "POST /v0/assets/studio/runs").length;
    act(() => editor.current.handleGenerate());
    await waitFor(() =>
      expect(app.calls().filter((call) => call === "POST /v0/assets/studio/runs")).toHaveLength(sent + 1),
    );
  };

  // Applies to the next POST only: the first order gets no answer, and the second one is answered
  // normally.
  app.service.next("/v0/assets/studio/runs", { method: "POST", lost: true });
  const first = open();
  await order(first.result);
  await waitFor(() => expect(first.result.current.isGenerating).toBe(false));
  first.unmount();

  // The new mount stands for a restart: it builds its state from the draft, which still has the
  // first order's identity and key. Two requests are sent in total, yet only one run may be added.
  const second = open();
  await order(second.result);
  await waitFor(() => expect(second.result.current.work.runId).not.toBeNull());
  expect(runs).toHaveLength(before + 1);
  expect(runs[0].input).toMatchObject({ inputAssetId: "picture-cookware", aspectRatio: "1:1" });

  // Success saved the draft without its key, so the same choices now get a new key and create a
  // second run.
  await order(second.result);
  await waitFor(() => expect(runs).toHaveLength(before + 2));
});

test("a model that the library no longer has is asked for, not left out of the order", async () => {
  const launch = { ...LAUNCH, mode: "VIRTUAL_MODEL", modelId: "gone" };
  const { result } = mountHookWithToasts(() => useFreeEditor(launch));
  // Both lists must be loaded first. Before that every model id counts as not found, and the check
  // below would prove nothing.
  await waitFor(() => expect(result.current.presets.data && result.current.operation).toBeTruthy());
  expect(result.current.reason).toBe("یک مدل برای خروجی مجازی انتخاب کنید.");
  const model = result.current.presets.data?.find(({ kind }) => kind === "VIRTUAL_MODEL");
  act(() => result.current.setOptions({ selectedVirtualModelId: model?.id }));
  expect(result.current.reason).toBeNull();
});
