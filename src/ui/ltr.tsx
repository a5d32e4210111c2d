import { plainCode } from "@/domain/text/pasted";
import { isolateLtr } from "@/domain/text/persian";
import { Text, type TextProps } from "./text";

type LtrProps = Omit<TextProps, "children"> & { children: string | number | (string | number)[] };

/** Keeps text such as a code, phone number, URL or "#"-number in left-to-right order inside Persian text. */
export function Ltr({ children, ...props }: LtrProps) {
  const text = [children].flat().join("");
  if (!props.selectable) return <Text {...props}>{isolateLtr(text)}</Text>;
  // Users copy selectable text into forms that accept neither direction marks nor Persian digits.
  return (
    <Text {...props} style={[LEFT_TO_RIGHT, props.style]}>
      {plainCode(text)}
    </Text>
  );
}

const LEFT_TO_RIGHT = { writingDirection: "ltr" } as const;
