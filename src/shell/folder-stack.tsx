import { Stack } from "expo-router";
import { type ComponentProps, useMemo } from "react";
import { useTheme } from "@/ui/theme/use-theme";
import { routeGate } from "./route-gate";

type FolderStackProps = Pick<ComponentProps<typeof Stack>, "screenLayout">;

/** The layout of a folder of routes. Its screens fall under the folder's own right. */
export function FolderStack({ screenLayout }: FolderStackProps) {
  const { colors } = useTheme();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}
    />
  );
}

/** The layout of a folder whose screens each have a right of their own besides. */
export function GatedStack({ folder }: { folder: string }) {
  const screenLayout = useMemo(() => routeGate(folder), [folder]);
  return <FolderStack screenLayout={screenLayout} />;
}
