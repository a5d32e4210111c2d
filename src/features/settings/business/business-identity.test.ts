/*
 * Checks the shop identity form on two levels. The first tests call the pure form functions
 * directly, passing a form state and a profile and comparing what comes back. The later ones mount
 * the hook against a test service and follow an edit through saving to the business store and the
 * close callback. Those need a signed-in owner and an empty query cache, which are set up before
 * each of them.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import type { BusinessProfile } from "@/records/business";
import { InApp, mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import {
  editIdentityField,
  freshIdentityForm,
  hasIdentityChange,
  identityErrors,
  identityPatch,
  seedIdentityForm,
} from "./identity-form";
import { useIdentityForm } from "./use-identity-form";

const profile: BusinessProfile = {
  id: "naroon",
  name: "نارون",
  slug: "naroon",
  storeTitle: "خرید",
  phone: null,
};
/**
 * Shared by the tests below. This works because the form functions return new objects and leave
 * the one they are given unchanged.
 */
const fresh = freshIdentityForm(profile);

test("a newer profile fills what the user has not touched, another shop's fills all", () => {
  const edited = editIdentityField(fresh, "name", "نارون نو");
  const newer = seedIdentityForm(edited, { ...profile, name: "نارون ۲", storeTitle: "خرید آسان" });
  expect(newer.values).toMatchObject({ name: "نارون نو", storeTitle: "خرید آسان" });
  // The id differs from the one the form was seeded from, so even the edited name is dropped.
  expect(seedIdentityForm(edited, { ...profile, id: "yas", name: "یاس" }).values.name).toBe("یاس");
});

// The rows cover Persian digits with separators, a plus sign that leads only after trimming, and a
// cut to the limit of 20 characters.
test.each([
  ["۰۲۱ ۸۸-۱۲۳۴", "021881234"],
  [" +98 912 111 0001", "+989121110001"],
  ["1".repeat(25), "1".repeat(20)],
])("the phone number %j is kept as %s", (typed, phone) => {
  expect(editIdentityField(fresh, "phone", typed).values.phone).toBe(phone);
});

test("only differences are sent, and an emptied text is cleared", () => {
  // The name differs only by outer spaces, so it must not be sent. The blank title must arrive as
  // null, not as an empty string.
  const values = { ...fresh.values, name: " نارون ", storeTitle: " ", description: "خوراکی" };
  expect(identityPatch(values, profile)).toEqual({ storeTitle: null, description: "خوراکی" });
  // The order matters in this comparison: the length check adds storeTitle (121 against a limit of
  // 120) before the empty name is checked.
  expect(Object.keys(identityErrors({ ...values, name: " ", storeTitle: "ن".repeat(121) }))).toEqual([
    "storeTitle",
    "name",
  ]);
  // Removing a logo counts as a change only if the profile has one to remove.
  const withoutLogo = { ...fresh, logo: { touched: true, selection: null } };
  expect(hasIdentityChange(withoutLogo, profile)).toBe(false);
  expect(hasIdentityChange(withoutLogo, { ...profile, logoUrl: "https://a.ir/b.png" })).toBe(true);
});

describe("the sheet's form", () => {
  let app: ReturnType<typeof startService>;
  const close = jest.fn();
  const openForm = async () => {
    const form = mountHook(() => useIdentityForm(true, close));
    // The edit has to wait for the profile. The form starts without one, so the first profile to
    // arrive resets it and would discard an earlier edit.
    await waitFor(() => expect(form.current.query.data).toBeDefined());
    act(() => form.current.edit("name", "نارون نو"));
    return form;
  };

  beforeEach(async () => {
    // The client is shared by the whole module, so a profile cached by one test would otherwise
    // reach the next.
    queryClient.clear();
    close.mockClear();
    app = startService();
    await app.signIn("owner");
  });

  test("a saved name shows in the app's headers, and the sheet closes", async () => {
    const form = await openForm();
    act(() => form.current.save());
    await waitFor(() => expect(close).toHaveBeenCalledTimes(1));
    const { currentBusiness, businesses } = useBusinessStore.getState();
    expect([currentBusiness?.name, businesses[0].business.name]).toEqual(["نارون نو", "نارون نو"]);
    expect(form.current.isChanged).toBe(false);
  });

  test("a refused save keeps what was typed", async () => {
    const form = await openForm();
    app.service.next("/v0/business/current", { method: "PATCH", refuse: "این نام مجاز نیست" });
    act(() => form.current.save());
    await waitFor(() => expect(form.current.isBusy).toBe(false));
    expect([form.current.form.values.name, form.current.isChanged]).toEqual(["نارون نو", true]);
    expect(close).not.toHaveBeenCalled();
  });

  test("a late save leaves the sheet alone that was opened again", async () => {
    const { result: form, rerender } = renderHook(({ isOpen }) => useIdentityForm(isOpen, close), {
      wrapper: InApp,
      initialProps: { isOpen: true },
    });
    await waitFor(() => expect(form.current.query.data).toBeDefined());
    act(() => form.current.edit("name", "نارون نو"));
    // The delay keeps the save running while the sheet is closed and opened again below.
    app.service.next("/v0/business/current", { method: "PATCH", slow: 100 });
    act(() => form.current.save());
    rerender({ isOpen: false });
    rerender({ isOpen: true });
    await waitFor(() => expect(form.current.isBusy).toBe(false));
    expect(form.current.isChanged).toBe(false);
    // The save belongs to the earlier opening, so its end must not close the sheet that is open
    // now.
    expect(close).not.toHaveBeenCalled();
  });
});
