import { MobileHeaderContent, type MobileHeaderContentProps, TabHeaderFrame } from "./header-content";

/** The header of a tab's first screen, if that has no search. */
export function MobileTabHeader(props: MobileHeaderContentProps) {
  return (
    <TabHeaderFrame>
      <MobileHeaderContent {...props} />
    </TabHeaderFrame>
  );
}
