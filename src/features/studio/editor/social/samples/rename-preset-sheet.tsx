/*
 * Shows a sheet for renaming a saved prompt, with a delete button that asks for confirmation
 * first. The `preset` prop opens the sheet when it is set and closes it when it is null. Both
 * changes run through `carryOut`, which closes the sheet on success and shows a toast on failure.
 */
import { useEffect, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Toast } from "@/ui/toast";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import { useDeleteStudioSocialPreset, useRenameStudioSocialPreset } from "../../../samples/social-presets";
import { StudioSheet } from "../../../studio-sheet";

type RenamePresetSheetProps = { preset: StudioSocialPreset | null; onClose: () => void };

/** Lets the user rename or delete a saved prompt. */
export function RenamePresetSheet({ preset, onClose }: RenamePresetSheetProps) {
  const rename = useRenameStudioSocialPreset();
  const remove = useDeleteStudioSocialPreset();
  const [title, setTitle] = useState("");
  const [asksToDelete, setAsksToDelete] = useState(false);
  // Copies the title into the field whenever another preset object arrives, which also replaces
  // text typed so far. Null is skipped, so the title does not go blank while the sheet closes.
  useEffect(() => {
    if (preset) setTitle(preset.title);
  }, [preset]);
  // Either request blocks both buttons, so a prompt cannot be renamed and deleted at the same
  // time.
  const isPending = rename.isPending || remove.isPending;

  // `onClose` runs only after the change succeeded. After a failure the sheet stays open with the
  // typed title, and the user can try again.
  const carryOut = async (change: () => Promise<unknown>, failure: string) => {
    try {
      await change();
      onClose();
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, failure);
      Toast.show({ type: "error", text1: "پرامپت‌های من", text2 });
    }
  };
  const save = () => {
    if (!preset) return;
    // The title is trimmed before it is sent, and the main button is disabled for a title of
    // spaces only, so no blank name gets here.
    const wanted = { presetId: preset.id, title: title.trim() };
    void carryOut(() => rename.mutateAsync(wanted), "تغییر نام پرامپت ناموفق بود.");
  };

  return (
    <>
      <StudioSheet
        visible={preset !== null}
        onClose={onClose}
        title="ویرایش پرامپت"
        primaryLabel="ذخیره نام"
        primaryDisabled={!title.trim() || isPending}
        onPrimaryPress={save}
      >
        <SheetField label="عنوان پرامپت">
          <SheetInput value={title} onChangeText={setTitle} />
        </SheetField>
        <AppButton
          variant="remove"
          label="حذف"
          loading={remove.isPending}
          disabled={isPending}
          onPress={() => setAsksToDelete(true)}
        />
      </StudioSheet>
      <ConfirmDialog
        open={asksToDelete}
        onOpenChange={setAsksToDelete}
        title="حذف پرامپت"
        description="این پرامپت حذف شود؟"
        cancelLabel="انصراف"
        confirmLabel="حذف"
        confirmTone="danger"
        onConfirm={() => {
          // The id is read at the moment of confirming, and nothing is sent if the preset is gone
          // by then.
          if (preset) void carryOut(() => remove.mutateAsync(preset.id), "حذف پرامپت ناموفق بود.");
        }}
      />
    </>
  );
}
