/*
 * Collects a title, a reusable design prompt and a preview choice, and saves them as a preset
 * based on one picture. The fields are local state and reach the server only through the mutation,
 * which also provides the pending flag that blocks a second save. Success closes the sheet, and
 * both outcomes are reported in a toast.
 */
import { useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppSwitch } from "@/ui/form/app-switch";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { useSaveStudioSocialPreset } from "../../../samples/social-presets";
import { StudioSheet } from "../../../studio-sheet";

type SavePromptSheetProps = {
  visible: boolean;
  /**
   * Called by the sheet when the user closes it, and also after a successful save.
   */
  onClose: () => void;
  /** Id of the picture whose design is saved. */
  iterationId: string | undefined;
};

const PLACEHOLDER_SWITCH = "نمایش جای‌نگهدار به جای تصویر خروجی";

/** Lets the user save the design of a finished picture as a prompt that can be reused for other products. */
export function SavePromptSheet({ visible, onClose, iterationId }: SavePromptSheetProps) {
  const save = useSaveStudioSocialPreset();
  const [title, setTitle] = useState("");
  const [designPrompt, setDesignPrompt] = useState("");
  const [usePlaceholderPreview, setUsePlaceholderPreview] = useState(false);

  const saveDesignPrompt = async () => {
    // Repeats the pending check of the button and adds the one for the id, which the button does
    // not look at: without a picture, pressing it does nothing.
    if (!iterationId || save.isPending) return;
    try {
      // `mutateAsync` rejects on failure, unlike `mutate`, so the lines after it run only once the
      // preset is saved.
      await save.mutateAsync({
        iterationId,
        title: title.trim(),
        usePlaceholderPreview,
        designPrompt: designPrompt.trim(),
      });
      // The text is cleared only after success. After a failure the sheet stays open with
      // everything typed, ready for another attempt.
      setTitle("");
      setDesignPrompt("");
      onClose();
      Toast.show({ type: "success", text1: "پرامپت‌های من", text2: "پرامپت ذخیره شد." });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "ذخیره پرامپت ناموفق بود.");
      Toast.show({ type: "error", text1: "پرامپت‌های من", text2 });
    }
  };

  // Both texts are required, and spaces alone do not count: a title of "  " trims to "" and keeps
  // the save button disabled.
  return (
    <StudioSheet
      visible={visible}
      onClose={onClose}
      title="ذخیره پرامپت"
      primaryLabel="ذخیره"
      primaryDisabled={!title.trim() || !designPrompt.trim() || save.isPending}
      onPrimaryPress={() => void saveDesignPrompt()}
    >
      <Text className="font-bold text-[15px]">ذخیره در پرامپت‌های من</Text>
      <SheetInput
        accessibilityLabel="عنوان پرامپت"
        placeholder="عنوان پرامپت"
        value={title}
        onChangeText={setTitle}
      />
      <Text className="text-[12px] text-muted-foreground">
        دستور طرح قابل استفاده مجدد؛ فقط سبک، رنگ و ترکیب‌بندی را بنویسید.
      </Text>
      <SheetInput
        accessibilityLabel="دستور طرح قابل استفاده مجدد"
        placeholder="سبک و ترکیب‌بندی بدون مشخصات محصول"
        multiline
        value={designPrompt}
        onChangeText={setDesignPrompt}
        style={{ minHeight: 110, textAlignVertical: "top" }}
      />
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="flex-1">{PLACEHOLDER_SWITCH}</Text>
        <AppSwitch
          accessibilityLabel="پیش‌نمایش جای‌نگهدار"
          isSelected={usePlaceholderPreview}
          onSelectedChange={setUsePlaceholderPreview}
        />
      </View>
    </StudioSheet>
  );
}
