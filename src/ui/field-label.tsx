import { Label } from "heroui-native/label";
import { cn } from "./cn";
import { FONT } from "./fonts";
import { Text, type TextProps } from "./text";

/** The label above a field of a full-screen form. */
export function FieldLabel({
  rootClassName,
  className,
  style,
  ...props
}: TextProps & { rootClassName?: string }) {
  return (
    <Label className={rootClassName}>
      <Text
        {...props}
        className={cn("text-[13px]", className)}
        style={[{ fontFamily: FONT.medium }, style]}
      />
    </Label>
  );
}
