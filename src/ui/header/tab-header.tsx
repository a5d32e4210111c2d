import { MobileHeaderContent, type MobileHeaderContentProps, TabHeaderFrame } from "./header-content";

/** The header of a tab without a search field: title and buttons. */
export function MobileTabHeader(props: MobileHeaderContentProps) {
  return (
    <TabHeaderFrame>
      <MobileHeaderContent {...props} />
    </TabHeaderFrame>
  );
}
