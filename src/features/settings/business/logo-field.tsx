/*
 * Previews the logo and records the user's choice in the identity form. The form's logo state has
 * three cases: untouched, a new picture, or removal. Picking an image sets the second and the
 * remove button the third, both through setLogo. The hook acts on that state when the form is
 * saved.
 */
import { Image } from "expo-image";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Store from "lucide-react-native/icons/store";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { View } from "react-native";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { AppButton } from "@/ui/app-button";
import { haptic, withImpact, withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { IdentityForm } from "./use-identity-form";

/**
 * Lets the user choose or remove the logo, and shows it as it will be after saving. Nothing is uploaded or removed
 * before the form is saved.
 */
export function LogoField({ identity: { query, form, setLogo, isBusy } }: { identity: IdentityForm }) {
  // Only the picker's visibility is local. The chosen picture lives in the form.
  const [isPicking, setIsPicking] = useState(false);
  const { touched, selection } = form.logo;
  // Once touched, the saved logo is no longer consulted. If logo A is saved, picking B shows B,
  // and pressing remove then shows the shop icon instead of going back to A; saving in that state
  // removes A. The remove button is there only while a picture is shown.
  const shown = touched ? selection?.uri : query.data?.logoUrl;
  return (
    <View className="flex-row-reverse items-center gap-4">
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel="پیش‌نمایش لوگوی فروشگاه"
        className="size-20 items-center justify-center overflow-hidden rounded-2xl border border-border bg-surface-secondary"
      >
        {shown ? (
          <Image source={shown} style={FILLS} contentFit="cover" />
        ) : (
          <Icon as={Store} size={ICON_SIZE.xl} color="mutedForeground" />
        )}
      </View>
      <View className="min-w-0 flex-1 gap-2">
        <View className="flex-row-reverse flex-wrap gap-2">
          <AppButton
            variant="outline"
            icon={ImagePlus}
            label="انتخاب لوگو"
            disabled={isBusy}
            onPress={withImpact(() => setIsPicking(true))}
          />
          {shown ? (
            <AppButton
              variant="remove"
              icon={Trash2}
              label="حذف لوگو"
              accessibilityLabel="حذف لوگوی فروشگاه"
              disabled={isBusy}
              onPress={withSelection(() => setLogo(null))}
            />
          ) : null}
        </View>
        {touched ? (
          <Text className="text-[12px] text-muted-foreground">
            {selection ? "لوگوی جدید با ثبت این فرم بارگذاری می‌شود." : "لوگو با ثبت این فرم حذف می‌شود."}
          </Text>
        ) : null}
      </View>
      <ImagePickerBottomSheet
        title="انتخاب لوگو"
        isOpen={isPicking}
        onOpenChange={setIsPicking}
        disabled={isBusy}
        onSelect={(result) => {
          // Results of another kind leave the logo as it was, without marking it as touched.
          if (result.kind !== "image") return;
          haptic.selection();
          setLogo(result.selection);
        }}
      />
    </View>
  );
}

const FILLS = { width: "100%", height: "100%" } as const;
