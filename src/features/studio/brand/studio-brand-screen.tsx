/*
 * Loads the brand kit and, once it is there, shows the cards that edit it; until then a loading or
 * retry view takes their place. The cards share one update mutation and one `isEditable` flag, so
 * permissions are decided in a single place.
 */
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { AwaitedRecord } from "../awaited-record";
import { StudioHeader } from "../frame/studio-header";
import { type StudioBrandKit, useStudioBrandKit, useUpdateStudioBrandKit } from "./api";
import { BrandColorsCard } from "./brand-colors-card";
import { BrandLogo } from "./brand-logo";
import { BrandShownCard } from "./brand-shown-card";

/** Settings for the shop's logo, colours and details (name, phone, address) in the studio's pictures. */
export function StudioBrandScreen() {
  const goBack = useSafeBack("/studio");
  // `kit` is tested before `isError` below, so an error shows only while there is no kit to
  // display.
  const { data: kit, isError, refetch } = useStudioBrandKit();
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title="برند من" onBack={goBack} />
      {kit ? (
        <BrandKit kit={kit} />
      ) : (
        <AwaitedRecord
          isError={isError}
          loadingLabel="دریافت برند"
          errorText="دریافت برند ناموفق بود؛ تلاش دوباره"
          onRetry={() => void refetch()}
        />
      )}
    </View>
  );
}

/**
 * Separate from the screen so that its hooks run only with a loaded kit.
 */
function BrandKit({ kit }: { kit: StudioBrandKit }) {
  const { bottom } = useSafeAreaInsets();
  const { unknown, can } = usePermissions();
  // While permissions are still unknown the cards stay editable, so the locked note appears only
  // when the permission is known to be missing.
  const isEditable = unknown || can("studio.manage");
  // `BrandLogo` gets `mutateAsync`, whose promise can be awaited. `BrandShownCard` ignores the
  // result, so it gets `mutate`, which leaves no rejected promise unhandled.
  const { mutate, mutateAsync } = useUpdateStudioBrandKit();
  return (
    <ScrollView contentContainerStyle={{ padding: 16, gap: 12, paddingBottom: bottom + 24 }}>
      <Text className="px-1 text-[13px] text-muted-foreground">
        پست‌ها، استوری‌ها و بنرهای استودیو با همین لوگو و رنگ‌ها ساخته می‌شوند. برای همه همکاران و گوشی‌ها یکی است.
      </Text>
      {isEditable ? null : <LockedNote text="دسترسی مدیریت استودیو ندارید؛ برند فقط نمایش داده می‌شود." />}
      <BrandLogo logo={kit.logo} isEditable={isEditable} onChange={mutateAsync} />
      <BrandColorsCard kit={kit} isEditable={isEditable} onChange={mutate} />
      <BrandShownCard kit={kit} isEditable={isEditable} onChange={mutate} />
    </ScrollView>
  );
}
