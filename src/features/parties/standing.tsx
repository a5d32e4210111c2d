import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";

/** Explains that a customer or supplier is archived or inactive. The button to reverse this is passed as `children`. */
export function StandingNotice({ text, children }: { text: string; children?: ReactNode }) {
  return (
    <View
      accessibilityRole="summary"
      className="gap-3 rounded-2xl border border-border bg-surface-tertiary p-4"
    >
      <Text selectable className="text-[13px]">
        {text}
      </Text>
      {children}
    </View>
  );
}

export const DEACTIVATE_HINT =
  "در فرم‌ها و انتخاب‌های تازه پیشنهاد نمی‌شود، ولی در فهرست با نشان «غیرفعال» می‌ماند و سندها، سابقه و حسابش دست‌نخورده است. فقط وقتی حسابش تسویه باشد غیرفعال می‌شود و هر وقت بخواهید دوباره فعالش می‌کنید.";
export const DEACTIVATE_CONFIRM_LABEL = "غیرفعال شود";
