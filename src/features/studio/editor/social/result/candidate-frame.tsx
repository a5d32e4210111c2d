/*
 * Chooses what fills the frame of one candidate: its picture, an error with a retry button, or the
 * progress of its generation. The choice depends on the candidate alone, and the session adds the
 * retry state and action. Saving and sharing go through `file`, which the parent passes in, and
 * its busy flag turns off both buttons at once.
 */
import { Image } from "expo-image";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Download from "lucide-react-native/icons/download";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Share2 from "lucide-react-native/icons/share-2";
import { Pressable, StyleSheet, View } from "react-native";
import type { StudioCandidate } from "@/domain/studio/run";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioGenerationProgress } from "../../../progress/studio-generation-progress";
import type { SocialSessionView } from "../session/use-social-session";
import type { OutputFile } from "./use-output-file";

type CandidateFrameProps = { session: SocialSessionView; candidate: StudioCandidate; file: OutputFile };

/** Shows a finished picture, the progress of an unfinished one, or the error of a failed one. */
export function CandidateFrame({ session, candidate, file }: CandidateFrameProps) {
  const { colors } = useTheme();
  const url = candidate.outputAsset?.url;
  // The picture is checked before the status, so a candidate that has a url is shown as finished
  // whatever its status says.
  if (url) return <FinishedPicture url={url} file={file} />;
  if (candidate.status === "FAILED" || candidate.status === "CANCELED") {
    return <FailedPicture session={session} candidate={candidate} />;
  }
  // Each remaining status except `QUEUED` is shown as running. The start time prefers the moment
  // of a retry, so a retried candidate does not count from its first attempt. Without a retry it
  // uses the creation time of the candidate, and then that of the run.
  return (
    <View className="flex-1 items-center justify-center">
      <StudioGenerationProgress
        phase={candidate.status === "QUEUED" ? "QUEUED" : "RUNNING"}
        startedAt={
          session.state.retryStartedAt[candidate.id] ?? candidate.createdAt ?? session.run?.createdAt
        }
        colors={colors}
      />
    </View>
  );
}

/**
 * Returns a fragment with absolutely placed children, so the parent has to give the frame its size
 * and clip it.
 */
function FinishedPicture({ url, file }: { url: string; file: OutputFile }) {
  return (
    <>
      <Image
        source={{ uri: url }}
        style={StyleSheet.absoluteFill}
        contentFit="contain"
        transition={200}
        cachePolicy="memory-disk"
        accessibilityIgnoresInvertColors
      />
      <View className="absolute bottom-3 left-3 flex-row gap-2">
        <FileButton
          icon={Download}
          label="ذخیره"
          hint="ذخیره تصویر"
          disabled={file.isBusy}
          onPress={() => file.handleSave(url)}
        />
        <FileButton
          icon={Share2}
          label="اشتراک"
          hint="اشتراک تصویر"
          disabled={file.isBusy}
          onPress={() => file.handleShare(url)}
        />
      </View>
    </>
  );
}

type FileButtonProps = {
  icon: IconComponent;
  label: string;
  /**
   * Read by screen readers in place of the shorter visible `label`.
   */
  hint: string;
  disabled: boolean;
  onPress: () => void;
};

const FileButton = ({ icon, label, hint, disabled, onPress }: FileButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={hint}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    className="h-10 flex-row-reverse items-center gap-1.5 rounded-full border border-border bg-surface px-3.5 active:opacity-70"
    style={disabled && { opacity: 0.5 }}
  >
    <Icon as={icon} size={ICON_SIZE.sm} />
    <Text className="font-medium text-[13px]">{label}</Text>
  </Pressable>
);

/**
 * Also shown for canceled candidates, but their retry button is disabled, because only `FAILED`
 * ones can be retried, and only while the session may create. The hint to try again stands in for
 * a missing error message and also for an empty one, because of `||`.
 */
function FailedPicture({ session, candidate }: Omit<CandidateFrameProps, "file">) {
  // `pending` is one value for the whole session, so the spinner shows on every failed picture on
  // screen during a retry, not just on the one that was pressed.
  const isRetrying = session.state.pending === "retry";
  return (
    <View className="flex-1 items-center justify-center gap-2 px-8">
      <Icon as={CircleAlert} size={ICON_SIZE.xxl} color="dangerText" />
      <Text className="text-center font-bold text-[16px]">این گزینه ساخته نشد</Text>
      <Text className="text-center text-muted-foreground">
        {candidate.errorMessage || "دوباره تلاش کنید؛ تصاویر و توضیحات شما حفظ شده‌اند."}
      </Text>
      <AppButton
        variant="outline"
        icon={RefreshCw}
        label="تلاش دوباره"
        accessibilityLabel="تلاش دوباره برای ساخت تصویر"
        loading={isRetrying}
        disabled={candidate.status !== "FAILED" || !session.mayCreate}
        onPress={() => void session.retryFailedCandidate(candidate.id)}
        className="mt-3"
      />
    </View>
  );
}
