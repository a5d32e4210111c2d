/*
 * Offers three rows of presets, for the model, the pose and the scene, and an extra prompt in the
 * advanced box. The rows share one presets query, whose result is split by `kind`, and each row
 * stores its choice in its own field of `work.options`. Until the presets have loaded, the rows
 * get empty lists.
 */
import PersonStanding from "lucide-react-native/icons/person-standing";
import Trees from "lucide-react-native/icons/trees";
import User from "lucide-react-native/icons/user";
import type { StudioEditorOptions } from "@/domain/studio/operations";
import type { IconComponent } from "@/ui/icon";
import { AdvancedBox } from "./advanced-box";
import { PromptInput } from "./fields";
import { SampleChoice } from "./sample-choice";
import type { SettingsProps } from "./settings-panel";
import { thumbOfPreset } from "./thumb-item";

type Choice = {
  /**
   * Compared with `preset.kind`. As a plain string, a misspelt value still compiles and just
   * matches no preset.
   */
  kind: string;
  /**
   * The field of the editor options that holds the chosen id. The narrow union lets
   * `options[option]` be read without a cast.
   */
  option: "selectedVirtualModelId" | "selectedVirtualPoseId" | "selectedVirtualBackgroundId";
  label: string;
  icon: IconComponent;
  emptyLabel: string;
  browserTitle: string;
};

/**
 * The rows appear in this order. A further row needs an entry here and its option name in the
 * `Choice` union.
 */
const CHOICES: readonly Choice[] = [
  {
    kind: "VIRTUAL_MODEL",
    option: "selectedVirtualModelId",
    label: "مدل",
    icon: User,
    emptyLabel: "مدلی در دسترس نیست.",
    browserTitle: "مدل‌ها",
  },
  {
    kind: "VIRTUAL_POSE",
    option: "selectedVirtualPoseId",
    label: "ژست (اختیاری)",
    icon: PersonStanding,
    emptyLabel: "ژستی در دسترس نیست.",
    browserTitle: "ژست‌ها",
  },
  {
    kind: "VIRTUAL_BACKGROUND",
    option: "selectedVirtualBackgroundId",
    label: "صحنه (اختیاری)",
    icon: Trees,
    emptyLabel: "صحنه‌ای در دسترس نیست.",
    browserTitle: "صحنه‌ها",
  },
];

export function VirtualModelSettings({ editor }: SettingsProps) {
  const { work, setOptions, presets, isGenerating } = editor;
  const { options } = work;
  /** Tapping the selected item again deselects it. */
  const toggle = (option: Choice["option"], id: string): Partial<StudioEditorOptions> => ({
    [option]: options[option] === id ? "" : id,
  });
  // `texts` holds what remains of a choice after `kind` and `option`, and is spread into
  // `SampleChoice`. A field added to `Choice` therefore becomes a prop there too.
  return (
    <>
      {CHOICES.map(({ kind, option, ...texts }) => (
        <SampleChoice
          key={kind}
          {...texts}
          items={(presets.data ?? []).filter((preset) => preset.kind === kind).map(thumbOfPreset)}
          selectedId={options[option]}
          onSelect={(id) => setOptions(toggle(option, id))}
          disabled={isGenerating}
          imageAspectRatio={0.8}
          query={presets}
        />
      ))}
      <AdvancedBox>
        <PromptInput
          placeholder="توضیح تکمیلی (اختیاری)"
          value={options.virtualPrompt}
          onChangeText={(virtualPrompt) => setOptions({ virtualPrompt })}
          disabled={isGenerating}
        />
      </AdvancedBox>
    </>
  );
}
