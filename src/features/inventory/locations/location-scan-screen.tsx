/*
 * Shows what is stored at one location of one branch, found by the location's code. A code comes
 * from the camera or from the text field, and both ways end in `code`, while typing alone changes
 * only `text`. The branch is the one the user tapped, or else the first that uses locations. Below
 * the field, the states of the branch query come first, and the contents are looked up only once
 * there is both a branch and a code. A tap on a row opens the locations page of that row's
 * product.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import MapPin from "lucide-react-native/icons/map-pin";
import ScanLine from "lucide-react-native/icons/scan-line";
import Star from "lucide-react-native/icons/star";
import { useState } from "react";
import { ActivityIndicator, FlatList, Pressable, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { faNumber } from "@/domain/text/fa-number";
import { SaleScanPane } from "@/media/scan/sale-scan-pane";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { FormField } from "@/ui/form/form-field";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { type LocationContents, type LocationContentsItem, useLocationContentsByCode } from "./api";
import { AMBER } from "./colors";
import { useStorageBranches } from "./use-storage-branches";

/** Shows which products should be on a shelf, after the user scans its label or types its code. */
export function LocationScanScreen() {
  const back = useSafeBack("/(tabs)/manage");
  const { branches, ...branchQuery } = useStorageBranches();
  const [chosenBranchId, setChosenBranchId] = useState<number | null>(null);
  // Derived on each render instead of stored, so the default appears as soon as the branches load:
  // with branches 4 and 9 it is 4, and after a tap on 9 it is 9. It is null only while there are
  // no branches and none was chosen.
  const branchId = chosenBranchId ?? branches[0]?.id ?? null;
  const [isCameraOn, setIsCameraOn] = useState(true);
  const [text, setText] = useState("");
  // The submitted code, kept apart from `text` so that a half-typed code starts no query. Null
  // shows the hint to scan a label.
  const [code, setCode] = useState<string | null>(null);

  // Puts the scanned code into the field, so that the user sees what was read, looks it up at once
  // without a submit, and unmounts the camera pane, which leaves its room to the results.
  const takeScan = (scanned: string) => {
    const trimmed = scanned.trim();
    // A scan of nothing but spaces leaves the field, the earlier results and the camera as they
    // are.
    if (!trimmed) return;
    setText(trimmed);
    setCode(trimmed);
    setIsCameraOn(false);
  };
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="اسکن برچسب محل"
        sideSlotWidth={48}
        rightAction={<HeaderBackButton onPress={back} />}
        leftAction={
          <MobileScreenHeaderActionButton
            accessibilityLabel={isCameraOn ? "خاموش کردن دوربین" : "روشن کردن دوربین"}
            aria-selected={isCameraOn}
            onPress={() => setIsCameraOn(!isCameraOn)}
          >
            <Icon as={ScanLine} color={isCameraOn ? "link" : "foreground"} />
          </MobileScreenHeaderActionButton>
        }
      />
      {branches.length > 1 ? (
        <View className="flex-row-reverse flex-wrap gap-2 px-4 py-3">
          {branches.map(({ id, name }) => (
            <ChoiceChip
              key={id}
              label={name}
              selected={id === branchId}
              onPress={() => setChosenBranchId(id)}
            />
          ))}
        </View>
      ) : null}
      {isCameraOn ? (
        <SaleScanPane accept="any" onScanned={takeScan} onClose={() => setIsCameraOn(false)} />
      ) : null}
      <View className="px-4 pt-3">
        <FormField
          label="کد محل"
          placeholder="یا کد محل را بنویسید، مثل c24"
          value={text}
          onChangeText={setText}
          autoCapitalize="characters"
          autoCorrect={false}
          returnKeyType="search"
          // Selects the old code on focus, so that a code from a hand scanner replaces it.
          selectTextOnFocus
          // On Android, `text` may still lack the scanner's last key.
          onSubmitEditing={({ nativeEvent }) => setCode(nativeEvent.text.trim() || null)}
        />
      </View>
      {branchQuery.isLoading ? (
        <Waiting />
      ) : branchQuery.error ? (
        <ErrorState
          title="خطا در دریافت شعبه‌ها"
          error={branchQuery.error}
          onRetry={() => void branchQuery.refetch()}
        />
      ) : branches.length === 0 ? (
        <EmptyState icon={MapPin} title="محل کالا برای هیچ شعبه‌ای روشن نیست." />
      ) : code ? (
        <Contents branchId={branchId} code={code} />
      ) : (
        <EmptyState icon={MapPin} title="برچسب محل را جلوی دوربین بگیرید تا کالاهای آن قفسه را ببینید." />
      )}
    </View>
  );
}

/**
 * Serves both the branch query and the contents query, so the wait looks the same while one
 * follows the other.
 */
function Waiting() {
  const { colors } = useTheme();
  return (
    <View accessibilityRole="progressbar" className="items-center py-12">
      <ActivityIndicator size="large" color={colors.accent} />
    </View>
  );
}

/**
 * Mounted only with a nonempty code and at least one branch, so `branchId` is not null here
 * although its type allows it. A new code or branch changes the arguments of the query, not the
 * component, so nothing has to be reset by hand.
 */
function Contents({ branchId, code }: { branchId: number | null; code: string }) {
  const router = useRouter();
  const { bottom } = useSafeAreaInsets();
  const { data, isLoading, error } = useLocationContentsByCode(branchId, code);
  if (isLoading) return <Waiting />;
  // Tests `data` rather than `error`, so contents that are already loaded stay on screen if a
  // later refetch fails. The message is made from the error itself, and the field above stays
  // usable for another code.
  if (!data) {
    return (
      <ScrollView contentContainerClassName="px-8 py-12" keyboardShouldPersistTaps="handled">
        <Text accessibilityRole="alert" className="text-center text-danger-text">
          {getUserFacingErrorMessage(error)}
        </Text>
      </ScrollView>
    );
  }
  // The row key joins both ids, so a variant listed at two locations still gets two distinct keys:
  // variant 12 at locations 3 and 5 gives `12-3` and `12-5`.
  return (
    <FlatList
      data={data.items}
      keyExtractor={({ variantId, locationId }) => `${variantId}-${locationId}`}
      ListHeaderComponent={<Heading contents={data} />}
      renderItem={({ item }) => (
        <ContentsRow item={item} onPress={() => router.push(`/product/${item.productId}/locations`)} />
      )}
      ListEmptyComponent={
        <Text className="py-8 text-center text-muted-foreground">کالایی در این محل ثبت نشده است.</Text>
      }
      contentContainerStyle={{ padding: 16, paddingBottom: bottom + 16 }}
      keyboardShouldPersistTaps="handled"
    />
  );
}

/**
 * `total` is taken from the reply, not counted from the rows, and a reply without it shows 0.
 */
function Heading({ contents: { location, total = 0 } }: { contents: LocationContents }) {
  return (
    <View className="items-center gap-0.5 pb-3">
      <Ltr className="font-bold text-[24px]">{location.fullCode}</Ltr>
      {location.title ? <Text className="text-muted-foreground">{location.title}</Text> : null}
      <Text className="text-[13px] text-muted-foreground">{`${faNumber(total)} کالا`}</Text>
    </View>
  );
}

function ContentsRow({ item, onPress }: { item: LocationContentsItem; onPress: () => void }) {
  // `||` instead of `??` lets an empty barcode fall back to the SKU as well. If both are empty,
  // the line is left out.
  const code = item.barcode || item.sku;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={item.variantLabel}
      onPress={onPress}
      className="mb-2.5 min-h-14 flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3 active:opacity-70"
    >
      {item.isPrimary ? <Icon as={Star} size={ICON_SIZE.sm} color={AMBER} fill={AMBER} /> : null}
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {item.variantLabel}
        </Text>
        {code ? <Ltr className="text-[12px] text-muted-foreground">{code}</Ltr> : null}
      </View>
      <Ltr className="font-medium text-[13px]">{item.fullCode}</Ltr>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
