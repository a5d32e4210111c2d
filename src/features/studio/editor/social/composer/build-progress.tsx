import { View } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioGenerationProgress } from "../../../progress/studio-generation-progress";
import type { SocialBuild } from "../session/social-state";

/** Shows the steps of a build until the server has accepted the run or the build has failed. */
export function BuildProgress({ build }: { build: SocialBuild | null }) {
  const { colors } = useTheme();
  if (!build || build.phase === "failed") return null;
  return (
    <View className="mx-4 mb-3 rounded-2xl border border-border bg-surface">
      <StudioGenerationProgress phase={build.phase} startedAt={build.startedAt} colors={colors} />
    </View>
  );
}
