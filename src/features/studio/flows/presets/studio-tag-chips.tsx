/*
 * Draws a chip for each tag and switches on the one equal to `value`; tags must be unique, because
 * they serve as keys.
 */
import { SideScroll } from "@/ui/side-scroll";
import { Chip } from "../../frame/flow-chips";

type StudioTagChipsProps = { tags: readonly string[]; value: string; onChange: (tag: string) => void };

export const StudioTagChips = ({ tags, value, onChange }: StudioTagChipsProps) => (
  <SideScroll gap={8} inset={20}>
    {tags.map((tag) => (
      <Chip key={tag} label={tag} isOn={tag === value} onPress={() => onChange(tag)} />
    ))}
  </SideScroll>
);
