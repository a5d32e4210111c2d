/*
 * Covers bank transfers from typed text to stored settings. The first tests call pure functions
 * for normalising numbers, reading and writing the configuration, and deciding whether the method
 * is active. The editor tests mount the real hook against a local service, then check the
 * service's own data and its list of calls. They cover what a save must delete, what it must
 * preserve, and where it must stop.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { groupCardNumber, normalizeCardNumber, normalizeIban } from "@/domain/payments/bank-card";
import { paymentMethodsOf, transferConfigOf } from "../../../../local-service/payment-methods";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { isTransferAccepted, toBankTransferConfigPayload, toBankTransferDraft } from "./bank-transfer";
import { useCardToCard } from "./use-card-to-card";

// Input may mix Persian digits, dashes, spaces and lower case. A bare "IR" counts as empty, and
// surplus digits are cut so that the IBAN ends at 26 characters.
test("numbers are taken however they are typed", () => {
  expect(normalizeCardNumber("۶۰۳۷-۹۹۱۷ 1234 5678 99")).toBe("6037991712345678");
  expect(groupCardNumber("60379")).toBe("6037 9");
  expect([normalizeIban("IR"), normalizeIban(" ir۱۲ 3")]).toEqual(["", "IR123"]);
  expect(normalizeIban("1".repeat(30))).toHaveLength(26);
  // Account details as banks share them.
  const account = "شعبه ۶۵۲۱۴: IR060120000000001234567890، کارت 6037-9917-1234-5678";
  // The branch number and the other account detail must not leak into either result, although all
  // of them stand in one string.
  expect(normalizeIban(account)).toBe("IR060120000000001234567890");
  expect(normalizeCardNumber(account)).toBe("6037991712345678");
  // A note without labels, whose line breaks became spaces when it was pasted into a single-line field.
  for (const card of ["6037991712345678", "6037 9917 1234 5678"]) {
    // Only the length of each digit group tells the numbers apart here: 8 digits for neither, 16
    // for the card and 24 for the IBAN, which gains its missing "IR". The loop repeats this with a
    // card number that is itself split by spaces.
    const note = `12345678 ${card} 060120000000001234567890`;
    expect(normalizeCardNumber(note)).toBe("6037991712345678");
    expect(normalizeIban(note)).toBe("IR060120000000001234567890");
  }
});

// The number 7 isn't text and becomes empty, and the unknown policy "x" falls back to the
// storefront default, while the valid "disabled" is kept. The blank bank name survives in the
// draft but is trimmed away in the payload, leaving only the receipt policy.
test("a stored configuration of any shape becomes a complete draft", () => {
  const draft = toBankTransferDraft({
    bankName: " ",
    cardHolderName: 7,
    receiptPolicy: { storefront: "x", bot: "disabled" },
  });
  expect(draft).toMatchObject({
    cardHolderName: "",
    receiptPolicy: { storefront: "optional", bot: "disabled" },
  });
  expect(toBankTransferConfigPayload(draft)).toEqual({ receiptPolicy: draft.receiptPolicy });
});

const empty = toBankTransferDraft(null);
/**
 * A 16-digit card number is enough to be payable; the IBAN stays empty.
 */
const complete = { ...empty, cardNumber: "6037991712345678" };

// The rule is a payable current draft and then the choice, or without one, active already or
// nothing payable saved. Row one gives true and (false or true), so true. Row two has a payable
// saved draft, giving false or false. In the last row the empty draft decides before the choice is
// looked at.
test.each([
  [
    "a first complete number turns it on",
    { current: complete, saved: empty, isActive: false, choice: null },
    true,
  ],
  [
    "what was turned off stays off",
    { current: complete, saved: complete, isActive: false, choice: null },
    false,
  ],
  ["the user's choice counts", { current: complete, saved: complete, isActive: false, choice: true }, true],
  [
    "nothing to pay to, nothing to accept",
    { current: empty, saved: complete, isActive: true, choice: true },
    false,
  ],
])("%s", (_, state, isAccepted) => {
  expect(isTransferAccepted(state)).toBe(isAccepted);
});

describe("the editor", () => {
  const close = jest.fn();
  let app: ReturnType<typeof startService>;
  // Waits for loading to finish before editing, then leaves two unsaved changes: an emptied card
  // number and bank transfers switched on for `pos`.
  const open = async () => {
    const editor = mountHook(() => useCardToCard(true, close));
    await waitFor(() => expect(editor.current.isLoading).toBe(false));
    act(() => editor.current.changeDetails({ cardNumber: "" }));
    act(() => editor.current.changeChannel("pos", true));
    return editor;
  };

  beforeEach(async () => {
    // The query client is shared by the whole module, so data cached by one test would otherwise
    // reach the next.
    queryClient.clear();
    close.mockClear();
    app = startService();
    await app.signIn("owner");
  });

  test("a removed card is gone, and the channels follow", async () => {
    const editor = await open();
    act(() => editor.current.save());
    await waitFor(() => expect(close).toHaveBeenCalled());
    const place = app.service.at(MAIN_SHOP);
    // The payload omits empty fields and the service replaces the whole configuration, so the key
    // itself must be gone.
    expect(transferConfigOf(place).config).not.toHaveProperty("cardNumber");
    const { methods, availability } = paymentMethodsOf(place);
    // Removing the card deactivates the method, yet the channel choice is still stored, and cash
    // in the same channel is untouched.
    expect([methods[2].active, availability.pos.BANK_TRANSFER, availability.pos.CASH]).toEqual([
      false,
      true,
      true,
    ]);
    expect(editor.current.canSave).toBe(false);
  });

  test("what a colleague has changed meanwhile stays", async () => {
    const editor = mountHook(() => useCardToCard(true, close));
    await waitFor(() => expect(editor.current.isLoading).toBe(false));
    const place = app.service.at(MAIN_SHOP);
    const { methods, availability } = paymentMethodsOf(place);
    const card = { cardNumber: "6104337712345678", cardHolderName: "سارا راد" };
    // Written straight into the service after the editor has loaded, so the editor still holds the
    // old values. The save must fetch them again and add only the user's own edits.
    Object.assign(transferConfigOf(place).config, card);
    availability.panel.CASH = false;
    // The switch isn't used below, so the method must stay off: the refetched card is already
    // payable, and saving new instructions doesn't count as a first number.
    methods[2].active = false;
    act(() => editor.current.changeDetails({ instructions: "رسید را بفرستید" }));
    act(() => editor.current.changeChannel("pos", true));
    act(() => editor.current.save());
    await waitFor(() => expect(close).toHaveBeenCalled());
    expect(transferConfigOf(place).config).toMatchObject({ ...card, instructions: "رسید را بفرستید" });
    expect([methods[2].active, availability.panel.CASH, availability.pos.BANK_TRANSFER]).toEqual([
      false,
      false,
      true,
    ]);
  });

  test("a change of shop during the save leaves the other shop's channels alone", async () => {
    const editor = await open();
    // Delaying the reply to the PATCH leaves time to change shops between the two writes.
    app.service.next("/v0/payment-methods/3", { slow: 300 });
    act(() => editor.current.save());
    // The shop may change only after the PATCH has gone out. Any earlier, the save would stop
    // before its first write and the test would miss the check that guards the channels.
    await waitFor(() => expect(app.calls()).toContain("PATCH /v0/payment-methods/3"));
    act(() => {
      useBusinessStore.setState({ currentBusinessId: "yas" });
    });
    await waitFor(() => expect(editor.current.isSubmitting).toBe(false));
    // The save stops before the PUT, which would have written one shop's channels into another,
    // and the editor stays open because the save didn't succeed.
    expect(app.calls().filter((call) => call.startsWith("PUT"))).toEqual([]);
    expect(close).not.toHaveBeenCalled();
  });
});
