/*
 * Assembles the form from the session and hands each section the part it needs. The sections write
 * to the session, and the build button at the bottom starts `session.build()`. The image and
 * product pickers are opened from here but owned by the caller. Product fields appear once a photo
 * is ready, and messages and the progress of a build sit between the scrolling form and the fixed
 * action row.
 */
import History from "lucide-react-native/icons/history";
import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { Icon } from "@/ui/icon";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioHeader } from "../../../frame/studio-header";
import { isStudioUploadReady } from "../../../uploads/upload-queue";
import type { PresetChoice } from "../samples/use-preset-choice";
import { isBusy } from "../session/social-state";
import type { SocialSessionOptions, SocialSessionView } from "../session/use-social-session";
import { AdvancedOptions } from "./advanced-options";
import { BuildProgress } from "./build-progress";
import { DesignBlock } from "./design-block";
import { FormatSwitch } from "./format-switch";
import { StudioProductContextEditor } from "./product-context-editor";
import { SourceImages } from "./source-images";
import type { ImagePick } from "./use-image-pick";
import type { ProductImage } from "./use-product-image";

/**
 * `onBack` also decides the layout. With it, the form has a header and a large design preview.
 * Without it, the form has no header and must keep clear of the status bar itself.
 */
type SocialComposerProps = {
  session: SocialSessionView;
  /**
   * A `launchFormat` fixes the format from outside, so the format switch is hidden. The source
   * product and initial photo are passed on to the product fields.
   */
  launch: SocialSessionOptions;
  presetChoice: PresetChoice;
  /**
   * One picker serves two purposes, and the argument of `open`, "SOURCE" or "LOGO", says where the
   * picked image belongs.
   */
  imagePick: ImagePick;
  productImage: ProductImage;
  onBack?: () => void;
  onOpenProjects: () => void;
};

/** The form for a new post or story: design, photos, product details and options. */
export function SocialComposer({
  session,
  launch,
  presetChoice,
  imagePick,
  productImage,
  onBack,
  onOpenProjects,
}: SocialComposerProps) {
  // `draftCheck` carries a reason if it is not ok, and that reason is shown above the buttons.
  const { state, set, uploads, draftCheck } = session;
  const { top } = useSafeAreaInsets();
  // Concerns a session that knows the id of its run but could not load it. If an earlier load left
  // a run, a later failure does not count as lost, and no retry link is shown.
  const isLost = session.isRunFailed && !session.run && state.runId !== null;
  // Photos that are still uploading or have failed are left out, so their product fields appear
  // after the upload succeeds.
  const readyIds = uploads.sourceImages.filter(isStudioUploadReady).map(({ id }) => id);
  // The top padding is 16 below a header. Without one it is the safe area plus 16, for example 47
  // + 16 = 63. When the source product is found, it is stored twice: as `sourceContext`, and as a
  // further entry of `products`, where the user can edit it.
  return (
    <View className="flex-1 bg-background">
      {onBack ? (
        <StudioHeader title={state.format === "STORY" ? "ساخت استوری" : "ساخت پست"} onBack={onBack} />
      ) : null}
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingTop: onBack ? 16 : top + 16, paddingBottom: 24, gap: 20 }}
      >
        {launch.launchFormat ? null : <FormatSwitch value={state.format} onChange={session.chooseFormat} />}
        <DesignBlock session={session} isLarge={Boolean(onBack)} onChoosePreset={presetChoice.open} />
        <View className="mx-4 bg-separator" style={{ height: StyleSheet.hairlineWidth }} />
        <View className="gap-3">
          <Text accessibilityRole="header" className="px-4 font-bold text-[15px]">
            محصول یا تصویر محصول
          </Text>
          <SourceImages
            uploads={uploads}
            isAddingProduct={productImage.isBusy}
            onAddProduct={productImage.open}
            onAddImage={() => imagePick.open("SOURCE")}
          />
          {uploads.hasUnfinishedUploads ? (
            <Text aria-live="polite" className="px-4 text-[12px] text-muted-foreground">
              برای ساخت تصویر، بارگذاری همهٔ عکس‌ها باید کامل شود. عکس ناموفق را دوباره بارگذاری یا حذف کنید.
            </Text>
          ) : null}
        </View>
        {readyIds.length > 0 ? (
          <View className="px-4">
            <StudioProductContextEditor
              imageIds={readyIds}
              products={state.products}
              onChange={(products) => set({ products })}
              onSourceFound={(sourceContext) =>
                set({ sourceContext, products: [...state.products, sourceContext] })
              }
              sourceProductId={launch.sourceProductId}
              initialAssetId={launch.initialAssetId}
            />
          </View>
        ) : null}
        <AdvancedOptions session={session} onPickLogo={() => imagePick.open("LOGO")} />
      </KeyboardAwareScrollView>
      <BuildProgress build={state.buildProgress} />
      {state.statusMessage || !draftCheck.ok || isLost ? (
        <View className="gap-2 px-4 py-2">
          {state.statusMessage ? <AlertLine text={state.statusMessage} /> : null}
          {draftCheck.ok ? null : (
            <Text className="text-[12px] text-muted-foreground">{draftCheck.reason}</Text>
          )}
          {isLost ? (
            <TextLink label="بازیابی پروژه ناموفق بود؛ تلاش دوباره" onPress={session.refetchRun} />
          ) : null}
        </View>
      ) : null}
      <ActionRow session={session} onOpenProjects={onOpenProjects} />
    </View>
  );
}

type ActionRowProps = { session: SocialSessionView; onOpenProjects: () => void };

/**
 * Sits outside the scroll view, so both buttons stay in reach however long the form gets. The
 * button for earlier projects has no disabled state and can be used during a build.
 */
function ActionRow({ session, onOpenProjects }: ActionRowProps) {
  const { colors } = useTheme();
  // The bottom inset is added to the padding, so a device with an inset of 34 gets 46 below the
  // buttons.
  const { bottom } = useSafeAreaInsets();
  const { state, isBuildAllowed } = session;
  // `isPreparing` is a separate flag from the states that `isBusy` covers, and the button has to
  // show its loading state for both.
  const isWorking = isBusy(state) || state.isPreparing;
  return (
    <View
      className="flex-row-reverse items-center gap-3 bg-background px-4 pt-3"
      style={{
        paddingBottom: bottom + 12,
        borderTopWidth: StyleSheet.hairlineWidth,
        borderTopColor: colors.border,
      }}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="پروژه‌های قبلی"
        onPress={onOpenProjects}
        className="min-h-[52px] flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3.5 active:opacity-70"
      >
        <Icon as={History} />
        <Text className="font-medium">پروژه‌های قبلی</Text>
      </Pressable>
      <AppButton
        size="lg"
        label="بساز"
        loadingLabel="در حال ساخت"
        loading={isWorking}
        disabled={!isBuildAllowed}
        onPress={() => void session.build()}
        className="flex-1"
      />
    </View>
  );
}
