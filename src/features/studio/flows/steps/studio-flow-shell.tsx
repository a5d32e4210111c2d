import type { ReactNode } from "react";
import { View } from "react-native";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { type StudioFlowAction, StudioFlowFooter } from "../../frame/studio-flow-footer";
import { StudioHeader } from "../../frame/studio-header";
import type { StudioFlowState } from "../engine/use-studio-flow";
import { StudioFlowStepView } from "./studio-flow-step-view";
import { StudioStepper } from "./studio-stepper";

type StudioFlowShellProps = {
  title: string;
  flow: StudioFlowState;
  /** The main button of the current step, at the bottom. */
  action: StudioFlowAction;
  children: ReactNode;
};

/** The layout of every guided flow: header, stepper, the current step and its main button. */
export function StudioFlowShell({ title, flow, action, children }: StudioFlowShellProps) {
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title={title} onBack={flow.handleBack} />
      <StudioStepper
        steps={flow.steps}
        activeIndex={flow.stepIndex}
        canVisit={flow.canVisitStep}
        onStepPress={flow.goTo}
        disabled={flow.build.phase === "submitting"}
      />
      <StudioFlowStepView stepKey={flow.step?.id ?? "RESULT"} direction={flow.direction}>
        {children}
      </StudioFlowStepView>
      {/* The key remounts the footer with each step, so that a double tap does not press the next step's button. */}
      <StudioFlowFooter key={flow.stepIndex} action={action} />
      <ImagePickerBottomSheet
        isOpen={flow.pickerTarget !== null}
        onOpenChange={(isOpen) => {
          if (!isOpen) flow.closePicker();
        }}
        title={flow.pickerTarget === "MODEL" ? "عکس مدل خودتان" : "عکس محصول"}
        includeBusinessGallery
        deferCompression
        onSelect={flow.handlePickerSelect}
      />
      {flow.exitQuestion}
    </View>
  );
}
