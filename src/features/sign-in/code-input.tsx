import { InputOTP } from "heroui-native/input-otp";
import { StyleSheet, type TextInputProps } from "react-native";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { keepDigits } from "./credentials";
import { CODE_LENGTH, extractLoginCode } from "./login-code-sms";

const SLOTS = Array.from({ length: CODE_LENGTH }, (_, slot) => slot);
const HALF = CODE_LENGTH / 2;

const normalize = (text: string) => extractLoginCode(text) ?? keepDigits(text, CODE_LENGTH);

const TEXT_INPUT = {
  ...NUMERIC_KEYBOARD_DONE_PROPS,
  // With a limit, the phone would cut off a pasted message before its code can be found.
  maxLength: undefined,
  // The input covers the slots, which display its text. It must not be fully transparent: iOS would not paste into it,
  // and Android's screen reader would not find it.
  style: [StyleSheet.absoluteFill, { opacity: 0.02, color: "transparent" }],
  autoFocus: true,
  textContentType: "oneTimeCode",
  autoComplete: "sms-otp",
  importantForAutofill: "yes",
  autoCorrect: false,
  autoCapitalize: "none",
  accessibilityLabel: "کد تایید",
  accessibilityHint: undefined,
  accessibilityValue: undefined,
} satisfies TextInputProps;

type CodeInputProps = {
  code: string;
  onChange: (code: string) => void;
  onComplete: (code: string) => void;
};

export function CodeInput({ code, onChange, onComplete }: CodeInputProps) {
  const { colors } = useTheme();
  return (
    <InputOTP
      className="self-center"
      maxLength={CODE_LENGTH}
      value={code}
      placeholder={"•".repeat(CODE_LENGTH)}
      pasteTransformer={normalize}
      onChange={(text) => onChange(normalize(text))}
      onComplete={(text) => onComplete(normalize(text))}
      textInputProps={TEXT_INPUT}
    >
      <InputOTP.Group>
        {SLOTS.slice(0, HALF).map((slot) => (
          <CodeSlot key={slot} index={slot} isFilled={slot < code.length} />
        ))}
      </InputOTP.Group>
      <InputOTP.Separator style={{ width: 6, height: 6, borderRadius: 3, backgroundColor: colors.border }} />
      <InputOTP.Group>
        {SLOTS.slice(HALF).map((slot) => (
          <CodeSlot key={slot} index={slot} isFilled={slot < code.length} />
        ))}
      </InputOTP.Group>
    </InputOTP>
  );
}

function CodeSlot({ index, isFilled }: { index: number; isFilled: boolean }) {
  const { colors } = useTheme();
  const isNarrow = useIsNarrow();
  return (
    <InputOTP.Slot
      index={index}
      background={null}
      style={{
        // Six slots of the default width do not fit on the smallest screens.
        ...(isNarrow && { width: 36 }),
        borderWidth: 1,
        borderColor: isFilled ? colors.accent : colors.border,
        backgroundColor: colors.surface1,
      }}
    >
      <InputOTP.SlotPlaceholder style={{ color: colors.mutedForeground }} />
      <InputOTP.SlotValue style={{ fontFamily: FONT.numBold, color: colors.foreground }} />
      <InputOTP.SlotCaret style={{ backgroundColor: colors.accent }} />
    </InputOTP.Slot>
  );
}
