import { Stack } from "expo-router";
import { type ComponentProps, useMemo } from "react";
import { useTheme } from "@/ui/theme/use-theme";
import { routeGate } from "./route-gate";

type FolderStackProps = Pick<ComponentProps<typeof Stack>, "screenLayout" | "children"> & {
  /** Defaults to the platform's own animation. */
  animation?: "slide_from_right";
};

/** The layout of a folder of routes. Without `screenLayout`, permissions are checked only for the folder as a whole. */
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

/** The layout of a folder of routes where each screen also requires its own permissions. */
export function GatedStack({
  folder,
  ...stack
}: { folder: string } & Omit<FolderStackProps, "screenLayout">) {
  const screenLayout = useMemo(() => routeGate(folder), [folder]);
  return <FolderStack {...stack} screenLayout={screenLayout} />;
}
