import { Label } from "heroui-native/label";
import { cn } from "../cn";
import { Text, type TextProps } from "../text";
import { FONT } from "../theme/fonts";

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
