/*
 * Lists the user's earlier runs in a sheet and hands the chosen one to the parent. The list comes
 * from a query and passes through four states: failed, loading, empty and filled. Rows only
 * display a run and report the press; opening it is up to the caller.
 */
import { Image } from "expo-image";
import ImageIcon from "lucide-react-native/icons/image";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import type { StudioRun } from "@/domain/studio/run";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useStudioSocialRuns } from "../../../runs/api";
import { StudioSheet } from "../../../studio-sheet";

type ProjectsSheetProps = { visible: boolean; onClose: () => void; onOpen: (run: StudioRun) => void };

export const ProjectsSheet = ({ visible, onClose, onOpen }: ProjectsSheetProps) => (
  <StudioSheet visible={visible} onClose={onClose} title="پروژه‌های قبلی">
    <Projects
      onOpen={(run) => {
        // The sheet is asked to close before the run is opened, so `onOpen` does not have to close
        // it.
        onClose();
        onOpen(run);
      }}
    />
  </StudioSheet>
);

function Projects({ onOpen }: { onOpen: (run: StudioRun) => void }) {
  const { colors } = useTheme();
  const { data, isLoadingError, refetch } = useStudioSocialRuns();
  // In TanStack Query this flag means that the first load failed. A failed refresh of a list that
  // is already there does not set it, so the rows stay visible.
  if (isLoadingError) {
    return <TextLink label="دریافت پروژه‌ها ناموفق بود؛ تلاش دوباره" onPress={() => void refetch()} />;
  }
  // Must come after the error check: a failed first load has no data either and would otherwise
  // show the spinner for good.
  if (!data) return <ActivityIndicator className="py-10" color={colors.accent} />;
  if (data.items.length === 0) {
    return <Text className="py-10 text-center text-muted-foreground">هنوز پروژه‌ای ساخته نشده است.</Text>;
  }
  return (
    <View>
      {data.items.map((run) => (
        <ProjectRow key={run.id} run={run} onPress={() => onOpen(run)} />
      ))}
    </View>
  );
}

/**
 * The title and note are also joined into the accessibility label, so a screen reader announces
 * the row as one item.
 */
function ProjectRow({ run, onPress }: { run: StudioRun; onPress: () => void }) {
  const { colors } = useTheme();
  // Any format other than `STORY` gets the label for a post.
  const title = run.socialFormat === "STORY" ? "استوری" : "پست";
  // Counts generations, not pictures: a run with 3 generations of 2 candidates each shows ۳.
  const versions = convertEnglishToPersian(String(run.generations.length));
  const note = `${versions} نسخه · ${formatJalali(run.updatedAt)}`;
  // May be missing, for example when a run has no output yet; the row then shows an icon in the
  // same box.
  const picture = run.latestOutputAsset?.url;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${title}، ${note}`}
      onPress={onPress}
      className="min-h-20 flex-row-reverse items-center gap-3 py-2.5 active:opacity-60"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.divider }}
    >
      <View className="h-[60px] w-12 items-center justify-center overflow-hidden rounded-[10px] bg-surface-tertiary">
        {picture ? (
          <Image
            source={{ uri: picture }}
            style={StyleSheet.absoluteFill}
            contentFit="cover"
            cachePolicy="memory-disk"
            accessibilityIgnoresInvertColors
          />
        ) : (
          <Icon as={ImageIcon} color="mutedForeground" />
        )}
      </View>
      <View className="flex-1">
        <Text className="font-medium">{title}</Text>
        <Text className="text-[12px] text-muted-foreground">{note}</Text>
      </View>
    </Pressable>
  );
}
