/*
 * Connects the pure identity form functions to the profile query, the logo upload and the sheet. A
 * loaded profile seeds the form, edits change it, and a save validates, uploads the logo if there
 * is a new one, then sends a single patch. After success the form starts again from the saved
 * profile.
 */
import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { holdBusiness } from "@/core/session/hold-business";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { type BusinessProfile, useBusinessProfile, useUpdateBusinessProfile } from "@/records/business";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import {
  editIdentityField,
  freshIdentityForm,
  hasIdentityChange,
  type IdentityField,
  identityErrors,
  identityPatch,
  seedIdentityForm,
} from "./identity-form";
import { uploadLogo } from "./upload-logo";

/** Holds and saves the edits of the shop identity form. Closing the sheet does not discard unsaved edits. */
export function useIdentityForm(isOpen: boolean, close: () => void) {
  const query = useBusinessProfile({ enabled: isOpen });
  const profile = query.data;
  const update = useUpdateBusinessProfile();
  const [form, setForm] = useState(() => freshIdentityForm());
  // Sets state during rendering, which React allows under a condition that settles. Seeding stores
  // this very profile object in seededFrom, so the next pass skips the line.
  if (profile && profile !== form.seededFrom) setForm(seedIdentityForm(form, profile));

  const errors = identityErrors(form.values);
  const sendLogo = async (): Promise<{ logoUrl?: string | null }> => {
    const { touched, selection } = form.logo;
    // An empty result leaves logoUrl out of the patch. Null, returned below for a removal, is sent
    // and clears it.
    if (!touched || (!selection && !profile?.logoUrl)) return {};
    return { logoUrl: selection && (await uploadLogo(selection)) };
  };

  const request = useSheetSubmit({
    isOpen,
    onOpenChange: close,
    send: async (profile: BusinessProfile) => {
      // Taken before the upload and checked after it, so that a switch of shop in between stops
      // the save before the patch goes out.
      const business = holdBusiness();
      const patch = identityPatch(form.values, profile);
      try {
        Object.assign(patch, await sendLogo());
        business.assertSame();
      } catch (error) {
        const text2 = getUserFacingErrorMessage(error, "بارگذاری لوگو انجام نشد");
        Toast.show({ type: "error", text1: "خطا", text2 });
        throw error;
      }
      // If `update` fails, it shows the error in a toast itself, and the form keeps what was typed.
      return Object.keys(patch).length > 0 ? update.mutateAsync(patch) : null;
    },
    onDone: (saved, sheet) => {
      // Null means that the patch was empty: nothing was sent, and the sheet closes without a
      // success message.
      if (saved) {
        setForm(freshIdentityForm(saved));
        haptic.success();
        Toast.show({ type: "success", text1: "اطلاعات فروشگاه ثبت شد" });
      }
      sheet.close();
    },
  });
  const save = () => {
    if (!profile) return;
    if (Object.keys(errors).length === 0) return request.submit(profile);
    // Makes errorOf report invalid fields that were never edited.
    setForm((edited) => ({ ...edited, attempted: true }));
    haptic.warning();
  };

  return {
    query,
    form,
    errorOf: (field: IdentityField) =>
      form.attempted || form.touched.has(field) ? errors[field] : undefined,
    edit: (field: IdentityField, text: string) => setForm((edited) => editIdentityField(edited, field, text)),
    setLogo: (selection: ImageSelection | null) =>
      setForm((edited) => ({ ...edited, logo: { touched: true, selection } })),
    isChanged: profile ? hasIdentityChange(form, profile) : false,
    isBusy: request.isSaving,
    save,
  };
}

export type IdentityForm = ReturnType<typeof useIdentityForm>;
