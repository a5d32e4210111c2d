import { isolateLtr } from "@/domain/text/persian";
import { Text, type TextProps } from "./text";

type LtrProps = Omit<TextProps, "children"> & { children: string | number | (string | number)[] };

/** A code, phone number or "#"-number that keeps its order inside Persian text. */
export function Ltr({ children, ...props }: LtrProps) {
  return <Text {...props}>{isolateLtr([children].flat().join(""))}</Text>;
}
