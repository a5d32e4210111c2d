/*
 * Picks a settings component by the current `work.mode` and renders it in a scrollable sheet of at
 * most 46% of the height available. The whole editor state goes down as one prop, so the chosen
 * component reads and writes the same `work` as the rest of the editor. If the operations query
 * failed with nothing loaded, a retry link takes the component's place.
 */
import { ScrollView, View } from "react-native";
import type { StudioOperationType } from "@/domain/studio/operations";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import type { FreeEditorState } from "../use-free-editor";
import { BannerSettings } from "./banner-settings";
import { RemoveBgSettings } from "./remove-bg-settings";
import { StagingSettings } from "./staging-settings";
import { VirtualModelSettings } from "./virtual-model-settings";

export type SettingsProps = { editor: FreeEditorState };

const SETTINGS: Partial<Record<StudioOperationType, React.ComponentType<SettingsProps>>> = {
  REMOVE_BG: RemoveBgSettings,
  PRODUCT_STAGING: StagingSettings,
  BANNER_SLIDER: BannerSettings,
  VIRTUAL_MODEL: VirtualModelSettings,
};

/** The settings of the selected tool. */
export function StudioSettingsPanel({ editor }: SettingsProps) {
  const { colors } = useTheme();
  const { work, operations } = editor;
  // A mode without an entry in `SETTINGS` falls back to `NoSettings`, so a new operation type
  // renders a notice until it is added to the map.
  const Settings = SETTINGS[work.mode] ?? NoSettings;
  return (
    <View
      className="shrink rounded-t-3xl bg-surface"
      style={{ maxHeight: "46%", borderTopWidth: 1, borderTopColor: colors.border }}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ padding: 16, paddingBottom: 8, gap: 16 }}
      >
        {operations.isError && !operations.data ? (
          <TextLink
            label="دریافت ابزارها ناموفق بود؛ تلاش دوباره"
            onPress={() => void operations.refetch()}
          />
        ) : (
          <Settings editor={editor} />
        )}
      </ScrollView>
    </View>
  );
}

const NoSettings = () => (
  <View className="rounded-2xl border border-border border-dashed p-4">
    <Text className="text-center text-[13px] text-muted-foreground">
      ساخت با این ابزار به‌زودی فعال می‌شود. ساخت‌های قبلی را همین‌جا می‌بینید.
    </Text>
  </View>
);
