import { Stack } from "expo-router";
import { type ComponentProps, useMemo } from "react";
import { useTheme } from "@/ui/theme/use-theme";
import { routeGate } from "./route-gate";

type FolderStackProps = Pick<ComponentProps<typeof Stack>, "screenLayout" | "children"> & {
  /** The phone's own, unless another is named. */
  animation?: "slide_from_right";
};

/** The layout of a folder of routes. Its screens fall under the folder's own right. */
export function FolderStack({ screenLayout, animation, children }: FolderStackProps) {
  const { colors } = useTheme();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background }, animation }}
    >
      {children}
    </Stack>
  );
}

/** The layout of a folder whose screens each have a right of their own besides. */
export function GatedStack({
  folder,
  ...stack
}: { folder: string } & Omit<FolderStackProps, "screenLayout">) {
  const screenLayout = useMemo(() => routeGate(folder), [folder]);
  return <FolderStack {...stack} screenLayout={screenLayout} />;
}
