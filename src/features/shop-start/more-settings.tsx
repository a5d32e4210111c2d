/*
 * Shows a row that opens and closes the field for the site's address, with a line below the field
 * that judges the input. It holds no state: the parent owns `isOpen`, and `useStoreAddress` owns
 * the text, the error and the availability. An edit goes to `address.edit`, and the next render
 * picks the matching line through `addressVerdict`.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { Pressable, View } from "react-native";
import { STOREFRONT_BASE_DOMAIN, sandboxDomain } from "@/domain/sandbox/site-address";
import { STORE_ADDRESS_MAX_LENGTH } from "@/domain/storefront/slug";
import { cn } from "@/ui/cn";
import { FormField } from "@/ui/form/form-field";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { useStoreAddress } from "./use-store-address";

type MoreSettingsProps = {
  address: ReturnType<typeof useStoreAddress>;
  isOpen: boolean;
  onToggle: () => void;
  /**
   * Locks the address field only; the section can still be opened and closed.
   */
  disabled: boolean;
};

/** The site's address, in a section that is collapsed at first because an address is suggested from the shop's name. */
export function MoreSettings({ address, isOpen, onToggle, disabled }: MoreSettingsProps) {
  // Worked out even while the section is closed, but shown only inside it.
  const verdict = addressVerdict(address);
  return (
    <View className="gap-3">
      <Pressable
        accessibilityRole="button"
        aria-expanded={isOpen}
        onPress={onToggle}
        className="min-h-11 flex-row-reverse items-center justify-between active:opacity-70"
      >
        <Text className="font-medium">تنظیمات بیشتر</Text>
        <Icon as={isOpen ? ChevronUp : ChevronDown} color="mutedForeground" />
      </Pressable>
      {isOpen ? (
        <View className="gap-1.5">
          <FormField
            label="آدرس سایت"
            script="latin"
            placeholder="shop-name"
            suffix={`.${STOREFRONT_BASE_DOMAIN}`}
            invalid={address.error !== undefined}
            maxLength={STORE_ADDRESS_MAX_LENGTH}
            keyboardType="url"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="off"
            spellCheck={false}
            editable={!disabled}
            value={address.text}
            onChangeText={address.edit}
          />
          {verdict ? (
            <Text accessibilityLiveRegion="polite" className={cn("text-[12px]", verdict.look)}>
              {verdict.text}
            </Text>
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

/**
 * Returns the line below the field and its colour, or null if there is nothing to say yet, which
 * leaves the line out. The order matters: a blank field gets the hint even if an error is set, and
 * an error wins over `isFree`.
 */
function addressVerdict({ text, normalized, error, isFree }: ReturnType<typeof useStoreAddress>) {
  // Spaces alone count as blank, so they get the hint as well.
  if (!text.trim()) {
    return {
      text: "آدرس اینترنتی سایتت؛ حروف انگلیسی، عدد و خط تیره. بعداً هم عوض می‌شود.",
      look: "text-muted-foreground",
    };
  }
  if (error) return { text: error, look: "text-danger-text" };
  // Names the address built from `normalized` and not from the typed text, because the two may
  // differ. Text with neither an error nor a confirmed free address gets null.
  return isFree ? { text: `${sandboxDomain(normalized)} آزاد است.`, look: "text-success" } : null;
}
