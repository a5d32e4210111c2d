/*
 * Renders small, muted text; `alert` gives it the alert role for screen readers.
 */
import { cn } from "@/ui/cn";
import { Text, type TextProps } from "@/ui/text";

/** A line under a money field. */
export function FieldNote({ alert = false, className, ...props }: TextProps & { alert?: boolean }) {
  // `props` comes last, so it can replace the role and the scaling limit.
  return (
    <Text
      accessibilityRole={alert ? "alert" : undefined}
      maxFontSizeMultiplier={1.3}
      className={cn("mt-1 text-[12px] leading-[18px] text-muted-foreground", className)}
      {...props}
    />
  );
}
