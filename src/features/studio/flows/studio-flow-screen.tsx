/*
 * Turns the route's parameters into one of the guided flows. Mode and format are checked first,
 * and an unsupported pair leaves for the editor. A supported one waits behind a spinner until a
 * business is selected, then passes through `NewWorkGate` to `StudioFlow`, which picks the
 * component for the mode.
 */
import { Redirect, useLocalSearchParams } from "expo-router";
import { ActivityIndicator, View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { hasStudioFlow } from "@/domain/studio/flow-steps";
import { MOBILE_STUDIO_OPERATION_TYPES, type MobileStudioOperationType } from "@/domain/studio/operations";
import { useTheme } from "@/ui/theme/use-theme";
import { NewWorkGate } from "../new-work-gate";
import { positiveId } from "../positive-id";
import { RemoveBgFlow } from "./remove-bg/remove-bg-flow";
import { SampleFlow } from "./sample/sample-flow";
import { StoryFlow } from "./story/story-flow";
import { VirtualModelFlow } from "./virtual-model/virtual-model-flow";

/**
 * Trims an id and turns a missing, blank or non-string parameter into null: " 12 " becomes "12",
 * and "  " becomes null.
 */
const idOf = (parameter: unknown) => (typeof parameter === "string" && parameter.trim()) || null;

/** Shows the guided flow for the mode and format in the route, or redirects to the editor if there is none. */
export function StudioFlowScreen() {
  // The type argument is not checked at run time, so the values below are still tested before use.
  const params = useLocalSearchParams<Record<string, string>>();
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const { colors } = useTheme();
  const mode = MOBILE_STUDIO_OPERATION_TYPES.find((type) => type === params.mode);
  // Only helps decide whether a flow exists; it is not passed on to the flow.
  const format = params.format === "STORY" || params.format === "POST" ? params.format : null;

  // Checked before the business, so a route without a flow redirects at once instead of waiting
  // behind the spinner.
  if (!mode || !hasStudioFlow(mode, format)) {
    return <Redirect href={{ pathname: "/studio/editor", params }} />;
  }
  if (!businessId) {
    return (
      <View className="flex-1 items-center justify-center bg-background">
        <ActivityIndicator color={colors.accent} />
      </View>
    );
  }
  // The flows take these ids as starting values; `useVirtualModelChoice`, for example, reads its
  // launch id only into initial state. Without the key below, a new id in the route would leave
  // the old choice in place.
  const { modelId, exampleId, presetId, runId } = params;
  return (
    <NewWorkGate runId={positiveId(runId)}>
      <StudioFlow
        // Restart the flow when the business or one of these route parameters changes.
        key={JSON.stringify(
          [businessId, mode, modelId, exampleId, presetId, runId].map((one) => one ?? null),
        )}
        mode={mode}
        presetId={idOf(presetId)}
        modelId={idOf(modelId)}
        exampleId={idOf(exampleId)}
        runId={positiveId(runId)}
      />
    </NewWorkGate>
  );
}

type StudioFlowProps = {
  mode: MobileStudioOperationType;
  presetId: string | null;
  modelId: string | null;
  exampleId: string | null;
  runId: number | null;
};

/**
 * Each flow receives only the launch id it can use, while `runId` goes to all of them.
 */
function StudioFlow({ mode, presetId, modelId, exampleId, runId }: StudioFlowProps) {
  switch (mode) {
    case "REMOVE_BG":
      return <RemoveBgFlow launchRunId={runId} />;
    // Both modes share one flow, which is told them apart by its `mode` prop.
    case "PRODUCT_STAGING":
    case "BANNER_SLIDER":
      return <SampleFlow mode={mode} launchExampleId={exampleId} launchRunId={runId} />;
    case "SOCIAL_CONTENT":
      return <StoryFlow launchPresetId={presetId} launchRunId={runId} />;
    case "VIRTUAL_MODEL":
      return <VirtualModelFlow launchModelId={modelId} launchRunId={runId} />;
  }
}
