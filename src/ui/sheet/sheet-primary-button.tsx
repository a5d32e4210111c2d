import type { ComponentProps } from "react";
import { AppButton } from "../app-button";
import { cn } from "../cn";

type SheetPrimaryButtonProps = Omit<ComponentProps<typeof AppButton>, "variant" | "labelClassName"> & {
  variant?: "primary" | "danger";
};

/** The main button at the end of a sheet. */
export function SheetPrimaryButton({ loading = false, className, ...button }: SheetPrimaryButtonProps) {
  return (
    <AppButton
      {...button}
      loading={loading}
      className={cn("min-h-12", className)}
      labelClassName={cn("font-bold", loading && "hidden")}
    />
  );
}
