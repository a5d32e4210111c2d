import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Text } from "@/ui/text";
import { Remark } from "../../kit/notice";

/** A note that explains the figures. */
export function ReportNote({ children }: { children: string }) {
  return <Text className="px-5 text-[12px] text-muted-foreground">{children}</Text>;
}

/** A warning that the user should act on. */
export const ReportWarning = ({ children }: { children: string }) => (
  <Remark
    isAlert
    icon={TriangleAlert}
    tone="warning"
    text={children}
    className="mx-4 rounded-2xl border border-warning bg-surface p-3"
    textClassName="font-medium"
  />
);
