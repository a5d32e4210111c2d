import User from "lucide-react-native/icons/user";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import type { Party } from "../../core/requests/parties";
import { PartyPickerSheet } from "../../party-picker-sheet";
import { RecordPickerField } from "../record-picker-field";
import { FinanceFilterSection } from "./filter-section";

type PartyFilterProps = {
  partyId: string;
  /** Kept beside the id, so that the name shows without a request. */
  partyName: string;
  onChange: (party: Pick<Party, "id" | "displayName"> | null) => void;
  title?: string;
};

export function PartyFilter({ partyId, partyName, onChange, title = "طرف حساب" }: PartyFilterProps) {
  const [isPickerOpen, setIsPickerOpen] = useState(false);
  return (
    <FinanceFilterSection title={title}>
      <View>
        <RecordPickerField
          icon={User}
          accessibilityLabel={title}
          placeholder="همه اشخاص"
          value={partyId ? partyName || "طرف حساب انتخاب‌شده" : null}
          onPress={() => setIsPickerOpen(true)}
          trailing={partyId ? <View className="w-5" /> : null}
        />
        {partyId ? <ClearButton onPress={() => onChange(null)} /> : null}
      </View>
      <PartyPickerSheet
        isOpen={isPickerOpen}
        onClose={() => setIsPickerOpen(false)}
        selectedId={partyId || null}
        onSelect={({ id, displayName }) => onChange({ id, displayName })}
      />
    </FinanceFilterSection>
  );
}

/** Drawn on top of the field, which leaves room for it, because a button inside a button does not work in browsers. */
function ClearButton({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="حذف طرف حساب"
      hitSlop={10}
      onPress={withSelection(onPress)}
      className="absolute inset-y-0 left-[38px] w-5 items-center justify-center active:opacity-70"
    >
      <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
