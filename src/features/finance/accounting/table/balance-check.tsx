import CircleCheck from "lucide-react-native/icons/circle-check";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Remark } from "../../kit/notice";

/** Tells the user whether total debits equal total credits, with a check mark or a warning sign. */
export function BalanceCheck({ balanced, text }: { balanced: boolean; text: string }) {
  return (
    <Remark
      icon={balanced ? CircleCheck : TriangleAlert}
      tone={balanced ? "success" : "warning"}
      text={text}
      className="px-4"
      textClassName="font-medium text-[12px]"
    />
  );
}
