import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useRef, useState } from "react";
import { Keyboard, Pressable } from "react-native";
import { cn } from "@/ui/cn";
import { useControlFill } from "@/ui/form/form-card";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useSupplier } from "./api";
import { QuickSupplierForm } from "./quick-supplier-form";
import { SupplierChoice } from "./supplier-choice";

type SupplierPickerSheetProps = {
  /** The chosen supplier's party id. */
  value?: string | null;
  onChange: (partyId: string) => void;
};

/** A form field that lets the user choose a supplier, or create one on the spot. */
export function SupplierPickerSheet({ value, onChange }: SupplierPickerSheetProps) {
  const { isDark } = useTheme();
  const fill = useControlFill();
  const { data: chosen } = useSupplier(value ?? undefined);
  const [isOpen, setIsOpen] = useState(false);
  const [search, setSearch] = useState("");
  const [newName, setNewName] = useState<string | null>(null);
  // Changes when the sheet closes, so that a supplier whose creation finishes after that is not chosen.
  const opening = useRef(0);

  const close = () => {
    opening.current += 1;
    setIsOpen(false);
  };
  const choose = (partyId: string) => {
    onChange(partyId);
    close();
  };
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="انتخاب تامین‌کننده"
        accessibilityValue={{ text: chosen?.name }}
        onPress={() => {
          haptic.impact();
          setSearch("");
          setNewName(null);
          setIsOpen(true);
        }}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2.5 rounded-xl border border-border px-3 active:opacity-70",
          fill,
        )}
      >
        <Icon as={BriefcaseBusiness} color={value ? (isDark ? "link" : "accent") : "mutedForeground"} />
        <Text numberOfLines={1} className={cn("flex-1", !value && "text-muted-foreground")}>
          {chosen?.name ?? "انتخاب تامین‌کننده"}
        </Text>
        <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      <AppSheet
        isOpen={isOpen}
        onClose={close}
        savesTyping={newName === null}
        title={newName === null ? "انتخاب تامین‌کننده" : "تامین‌کننده جدید"}
        primaryAction={
          newName === null ? undefined : (
            <TextLink
              tone="plain"
              className="self-start px-0"
              label="انصراف"
              onPress={() => {
                Keyboard.dismiss();
                setNewName(null);
              }}
            />
          )
        }
        scrolls={false}
        isTall
      >
        {newName === null ? (
          <SupplierChoice
            search={search}
            onSearchChange={setSearch}
            selectedId={value}
            onChoose={choose}
            onCreate={setNewName}
          />
        ) : (
          <QuickSupplierForm initialName={newName} opening={opening} onCreated={choose} />
        )}
      </AppSheet>
    </>
  );
}
