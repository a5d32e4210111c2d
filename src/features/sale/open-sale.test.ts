import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { frozenTerminalWorkflow } from "./frozen-workflow";
import type { CartLine } from "./sale";
import { useSellFlowStore } from "./store";
import { useSaleBranch } from "./use-sale-branch";
import { useSaleDraft } from "./use-sale-draft";

const line = { variantId: 7, productId: 1, name: "چای", quantity: 1, unitPrice: 100 } as CartLine;
const sale = () => useSellFlowStore.getState();

beforeEach(async () => {
  jest.spyOn(Toast, "show").mockReturnValue("");
  localStorage.clear();
  queryClient.clear();
  await startService().signIn("owner");
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
});

test("a sale that could not be opened is opened by another attempt", async () => {
  localStorage.setItem(`mobile-order-create-draft:${MAIN_SHOP}`, JSON.stringify({ items: [line] }));
  const failure = new Error("BANK_TERMINAL_WORKFLOW_MISSING");
  frozenTerminalWorkflow.fill(() => Promise.reject(failure));
  const opened = mountHook(useSaleDraft);
  expect(opened.current).toMatchObject({ ready: false, error: null });
  await waitFor(() => expect(opened.current).toMatchObject({ ready: false, error: failure }));

  frozenTerminalWorkflow.fill(async () => null);
  act(() => opened.current.retryHydration());
  await waitFor(() => expect(opened.current).toMatchObject({ ready: true, error: null }));
  expect(sale().items).toHaveLength(1);
  expect(Toast.show).toHaveBeenCalledWith(expect.objectContaining({ text1: "پیش‌نویس بازیابی شد" }));
});

test.each([
  ["2", 0, 2],
  ["99", 77, 0],
  ["2", 1, 1],
])("after a sale in branch %s, a sale of branch %d goes on in %d", async (last, held, expected) => {
  localStorage.setItem(`mobile-order-last-branch:${MAIN_SHOP}`, last);
  useSellFlowStore.setState({ branchId: held });
  const branch = mountHook(useSaleBranch);
  await waitFor(() => expect(branch.current.branchState).toBe("ready"));
  await waitFor(() => expect(branch.current.branchId).toBe(expected));
  expect(branch.current.activeBranch?.id ?? 0).toBe(expected);
});
