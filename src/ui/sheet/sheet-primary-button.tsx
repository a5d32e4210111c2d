import type { ComponentProps } from "react";
import { AppButton } from "../app-button";
import { cn } from "../cn";

type SheetPrimaryButtonProps = Omit<ComponentProps<typeof AppButton>, "variant" | "labelClassName"> & {
  variant?: "primary" | "danger";
};

/** The main button at the end of a sheet: grey while it cannot be pressed. */
export function SheetPrimaryButton({
  variant = "primary",
  disabled = false,
  loading = false,
  className,
  ...button
}: SheetPrimaryButtonProps) {
  const isOff = disabled || loading;
  return (
    <AppButton
      {...button}
      variant={isOff ? "secondary" : variant}
      disabled={disabled}
      loading={loading}
      className={cn("min-h-12", className)}
      labelClassName={cn("font-bold", isOff && "text-muted-foreground", loading && "hidden")}
      style={isOff && { opacity: 1 }}
    />
  );
}
