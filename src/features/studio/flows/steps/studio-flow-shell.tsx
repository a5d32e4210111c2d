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
  /** The next step from where the user is. */
  action: StudioFlowAction;
  children: ReactNode;
};

/** The frame of every guided flow. */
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
      {/* With each step it is a new bar: the second tap of a double one must not take the next step too. */}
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
