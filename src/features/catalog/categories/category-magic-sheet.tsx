/*
 * Leads the user through three steps: describing the category by voice or text, waiting, and
 * checking the proposed texts. The step is not stored but follows from the mutation: pending shows
 * the wait, success the review, and anything else the input. All three are drawn by `MagicSteps`,
 * so the voice note and the text it holds survive the way to the review and back. The form is not
 * changed from here; the suggestion leaves through `onApply`.
 */
import ListChecks from "lucide-react-native/icons/list-checks";
import Mic from "lucide-react-native/icons/mic";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useState } from "react";
import { View } from "react-native";
import { asRecord } from "@/core/errors";
import { LiveWaveform } from "@/media/sound/live-waveform";
import { useVoiceRecording } from "@/media/sound/use-voice-recording";
import { VoiceNoteField } from "@/media/sound/voice-note-field";
import type { VoiceNote } from "@/media/sound/voice-recorder";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { filledText } from "../magic/request-completion";
import type { CategoryFields, CategorySuggestion } from "./category-fields";
import { useCategoryMagicComplete } from "./category-magic";
import { StepIndicator } from "./step-indicator";

/**
 * The order matters, because `MagicSteps` names the current step by its index: 0, 1 or 2.
 */
const STEPS = [
  { id: "tell", icon: Mic, label: "توضیح شما" },
  { id: "wait", icon: Sparkles, label: "ساخت پیشنهاد" },
  { id: "review", icon: ListChecks, label: "بررسی" },
];

/**
 * Decides both which keys are taken from an answer and in what order the review lists them. A key
 * that is not here is dropped.
 */
const TEXTS = [
  { field: "name", label: "نام دسته‌بندی" },
  { field: "description", label: "توضیحات" },
  { field: "code", label: "کد" },
  { field: "slug", label: "نامک" },
] as const;

/**
 * The form's own texts are needed twice: they go along with the request, and the review shows them
 * where a suggestion would not be used.
 */
type MagicStepsProps = Pick<CategoryFields, "name" | "description" | "code" | "slug" | "parentId"> & {
  mode: "create" | "edit";
  categoryId?: number;
  /**
   * Gets every suggested text, also for fields that are already filled. Leaving those out is up to
   * the receiver, as the category form does with `missingTexts`.
   */
  onApply: (suggestion: CategorySuggestion) => void;
};

/**
 * The form spreads all its fields in, so `active` arrives as well and is passed down, but
 * `MagicSteps` does not read it.
 */
type CategoryMagicSheetProps = MagicStepsProps & { isOpen: boolean; onOpenChange: (open: boolean) => void };

/** Fills the empty text fields of the category form from what the user says or writes about the category. */
export function CategoryMagicSheet({ isOpen, onOpenChange, onApply, ...form }: CategoryMagicSheetProps) {
  return (
    <AppSheet title="تکمیل هوشمند" isOpen={isOpen} onClose={() => onOpenChange(false)} scrolls={false}>
      <MagicSteps
        {...form}
        onApply={(suggestion) => {
          // Asks for the sheet to close before the suggestion is handed over, so the message that
          // the form then shows comes after the request to close.
          onOpenChange(false);
          onApply(suggestion);
        }}
      />
    </AppSheet>
  );
}

function MagicSteps({ onApply, parentId, mode, categoryId, name, description, code, slug }: MagicStepsProps) {
  const { colors } = useTheme();
  const recording = useVoiceRecording();
  // The finished note. A recording in progress is tracked by `recording`, and the button that asks
  // for a suggestion stays disabled until it has ended.
  const [voice, setVoice] = useState<VoiceNote | null>(null);
  const [details, setDetails] = useState("");
  const complete = useCategoryMagicComplete();
  // Grouped so that the request can spread it and the review can look up a field's text by name.
  const written = { name, description, code, slug };
  // Blank texts can be passed as they are, since `useCategoryMagicComplete` puts each through
  // `filledText`. A parent of null becomes undefined because the input type has no null.
  const { submit } = useSubmitOnce(() =>
    complete.mutateAsync({
      ...written,
      mode,
      categoryId,
      parentId: parentId ?? undefined,
      details,
      voiceUri: voice?.uri,
    }),
  );

  // This step has no footer, so a second request cannot be started from it.
  if (complete.isPending) {
    return (
      <SheetBody>
        <StepIndicator steps={STEPS} current={1} />
        <View className="items-center gap-3 rounded-2xl border border-border bg-surface p-4">
          <LiveWaveform processing barColor={colors.accent} />
          <Text className="text-center text-muted-foreground">در حال ساخت پیشنهاد...</Text>
        </View>
      </SheetBody>
    );
  }

  // A failed request matches neither this check nor the one above, so the user lands on the input
  // step again with everything still filled in.
  if (complete.isSuccess) {
    const suggestion = readSuggestion(complete.data.payload);
    // Includes suggestions for fields the user has filled. If four texts come back and the name is
    // already written, there are four rows, and the name's row shows the user's own text.
    const rows = TEXTS.filter(({ field }) => suggestion[field]);
    return (
      <SheetBody
        footer={
          <SheetFooterActions
            primaryLabel="پر کردن فیلدهای خالی"
            primaryDisabled={rows.length === 0}
            onPrimaryPress={() => onApply(suggestion)}
            secondaryLabel="توضیح دوباره"
            onSecondaryPress={complete.reset}
          />
        }
      >
        <StepIndicator steps={STEPS} current={2} />
        {rows.length > 0 ? (
          <View className="rounded-2xl border border-border bg-surface px-4">
            {rows.map(({ field, label }, index) => (
              <SuggestedText
                key={field}
                label={label}
                text={suggestion[field] ?? ""}
                own={written[field].trim()}
                isFirst={index === 0}
              />
            ))}
          </View>
        ) : (
          <Text className="py-6 text-center">پیشنهادی پیدا نشد. با توضیح بیشتر دوباره امتحان کنید.</Text>
        )}
      </SheetBody>
    );
  }

  // Asking needs a voice note or a text that is more than spaces; either one is enough.
  // `complete.reset` in the review leads back to this step.
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="ساخت پیشنهاد"
          primaryIcon={Sparkles}
          primaryDisabled={recording.isRecording || !(voice || details.trim())}
          // The mutation shows its error itself. The recording and the text are kept for another attempt.
          onPrimaryPress={() => submit().catch(() => {})}
        />
      }
    >
      <StepIndicator steps={STEPS} current={0} />
      <VoiceNoteField
        recording={recording}
        note={voice}
        onChange={setVoice}
        prompt="بگویید این دسته چیست و چه کالاهایی در آن است."
      />
      <SheetField label="یا بنویسید">
        <SheetInput
          accessibilityLabel="توضیح دسته‌بندی"
          placeholder="مثال: قالب و ابزار شیرینی‌پزی"
          multiline
          value={details}
          onChangeText={setDetails}
          style={{ minHeight: 88, textAlignVertical: "top" }}
        />
      </SheetField>
    </SheetBody>
  );
}

/**
 * `own` must come trimmed. Untrimmed spaces would be shown as the user's text, although
 * `missingTexts` treats such a field as empty and fills it.
 */
type SuggestedTextProps = { label: string; text: string; own: string; isFirst: boolean };

/** Shows the user's own text (`own`) if there is one, since a suggestion never replaces it, else the suggested text. */
function SuggestedText({ label, text, own, isFirst }: SuggestedTextProps) {
  return (
    <View className={isFirst ? "gap-1 py-3" : "gap-1 border-t border-separator py-3"}>
      <Text className="text-[12px] text-muted-foreground">{own ? `${label} (نوشته شما می‌ماند)` : label}</Text>
      <Text className={own ? "text-muted-foreground" : undefined}>{own || text}</Text>
    </View>
  );
}

/**
 * The payload has no known type, so each text is checked before use. If `asRecord` yields nothing,
 * the result is an empty suggestion, which the review reports as nothing found.
 */
function readSuggestion(payload: unknown): CategorySuggestion {
  const texts = asRecord(payload) ?? {};
  // `{ name: "Cakes", price: 3 }` gives `{ name: "Cakes" }`. `filledText` just decides whether a
  // text is kept; the value is taken from the payload unchanged.
  return Object.fromEntries(
    TEXTS.filter(({ field }) => filledText(texts[field])).map(({ field }) => [field, texts[field]]),
  );
}
