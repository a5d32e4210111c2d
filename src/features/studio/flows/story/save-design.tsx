/*
 * Shows a link that opens a sheet, where the user names the current description and saves it. The
 * description comes from the parent, while the title and the open state are kept here. After a
 * successful save the new preset's id goes to the parent, which decides what to select.
 */
import CirclePlus from "lucide-react-native/icons/circle-plus";
import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { useSaveStudioSocialPreset } from "../../samples/social-presets";
import { StudioSheet } from "../../studio-sheet";

const MY_PROMPTS = "پرامپت‌های من";
const NAME = "عنوان طرح";

type SaveDesignProps = {
  /** Whether there is a description to save, and the user has the permission to save it. */
  isOffered: boolean;
  brief: string;
  onSaved: (presetId: string) => void;
};

/** Lets the user save the description of a design as a preset of the business. */
export function SaveDesign({ isOffered, brief, onSaved }: SaveDesignProps) {
  const save = useSaveStudioSocialPreset();
  // Separate from `isOffered`, which hides only the link: a sheet that is already open does not
  // close when the offer ends.
  const [isOpen, setIsOpen] = useState(false);
  // Kept when the sheet is closed without saving, so reopening it shows the same title. Only a
  // successful save clears it.
  const [title, setTitle] = useState("");

  const submit = async () => {
    const preset = { title: title.trim(), designPrompt: brief.trim() };
    // Repeats the button's checks and adds the description, which the button does not look at.
    if (!preset.title || !preset.designPrompt || save.isPending) return;
    try {
      // A failure jumps to the catch block before the sheet closes, so the title is still there
      // for another try.
      const { id } = await save.mutateAsync(preset);
      setIsOpen(false);
      setTitle("");
      onSaved(id);
      Toast.show({ type: "success", text1: MY_PROMPTS, text2: "طرح ذخیره شد." });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "ذخیره طرح ناموفق بود.");
      Toast.show({ type: "error", text1: MY_PROMPTS, text2 });
    }
  };

  return (
    <>
      {isOffered ? (
        <TextLink label="ذخیره در پرامپت‌های من" icon={CirclePlus} onPress={() => setIsOpen(true)} />
      ) : null}
      <StudioSheet
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        title="ذخیره طرح"
        primaryLabel="ذخیره"
        primaryDisabled={!title.trim() || save.isPending}
        onPrimaryPress={() => void submit()}
      >
        <Text className="text-[13px] text-muted-foreground">
          تصویر اولین استوری که با این طرح بسازید، تصویر کارت آن می‌شود.
        </Text>
        <SheetInput
          accessibilityLabel={NAME}
          placeholder={NAME}
          value={title}
          onChangeText={setTitle}
          maxLength={80}
        />
      </StudioSheet>
    </>
  );
}
