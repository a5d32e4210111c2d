import { act, renderHook, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { booksOf } from "../../../../../local-service/finance/records";
import { InApp } from "../../../../../test/mount-hook";
import { startService } from "../../../../../test/service";
import type { ChequeMove } from "./cheque-moves";
import { useChequeMoveForm } from "./use-cheque-move-form";

const move = (rules: Partial<ChequeMove>): ChequeMove => ({
  toStatus: "DEPOSITED",
  label: "خواباندن به حساب",
  formalLabel: "واگذاری به بانک",
  tone: "positive",
  account: "BANK",
  accountRequired: true,
  reasonRequired: false,
  destructive: false,
  help: "",
  ...rules,
});

const DAYS = { dueDate: null, earliest: null };

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

const mountForm = (first: ChequeMove) =>
  renderHook((chosen: ChequeMove | null) => useChequeMoveForm(chosen, DAYS), {
    initialProps: first as ChequeMove | null,
    wrapper: InApp,
  });

test("a cheque goes only to a bank that the field names", async () => {
  const { accounts } = booksOf(app.service.at("naroon"));
  const bank = accounts.find(({ id }) => id === "bank");
  if (bank) accounts.push({ ...bank, id: "closed", name: "حساب بسته", isActive: false });

  const { result: form } = mountForm(move({}));
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  expect(form.current.isValid).toBe(false);
  act(() => form.current.setAccountId("closed"));
  expect(form.current).toMatchObject({ isValid: false, account: undefined });
  expect(form.current.values).not.toHaveProperty("accountId");
  act(() => form.current.setAccountId("savings"));
  expect(form.current).toMatchObject({ isValid: true, account: { name: "پس‌انداز مالیات" } });
});

test("what was typed is kept for the same move and gone for another", async () => {
  const bounce = move({ toStatus: "BOUNCED", account: "NONE", accountRequired: false, reasonRequired: true });
  const { result: form, rerender } = mountForm(bounce);
  act(() => form.current.setReason(" کس "));
  expect(form.current.isValid).toBe(false);
  act(() => form.current.setReason(" کسری موجودی "));
  expect(form.current).toMatchObject({ isValid: true, values: { reason: "کسری موجودی" } });
  rerender(null);
  rerender(bounce);
  expect(form.current.values.reason).toBe("کسری موجودی");
  rerender({ ...bounce });
  expect(form.current).toMatchObject({ isValid: false, reason: "" });
});
