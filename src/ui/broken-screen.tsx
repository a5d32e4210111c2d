import { type ErrorBoundaryProps, router, usePathname } from "expo-router";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useEffect, useState } from "react";
import { Platform, View } from "react-native";
import { logError } from "@/core/log";
import { queryClient } from "@/core/query-client";
import { AppButton } from "./app-button";
import { EmptyState } from "./list/empty-state";

/** In place of a screen, or of the whole app, that could not be drawn. It stands without the app's providers. */
export function BrokenScreen({ error, retry }: ErrorBoundaryProps) {
  const isHome = usePathname() === "/dashboard";
  const [isAsking, setIsAsking] = useState(false);
  useEffect(() => logError("A screen could not be drawn:", error), [error]);

  const tryAgain = async () => {
    setIsAsking(true);
    if (isMissingScript(error) && navigator.onLine) return window.location.reload();
    await forgetBadReplies();
    await retry();
    setIsAsking(false);
  };
  const goHome = () => {
    router.dismissTo("/(tabs)/dashboard");
    void tryAgain();
  };

  return (
    <View className="flex-1 justify-center bg-background">
      <EmptyState
        icon={TriangleAlert}
        title="این صفحه باز نشد"
        message="مشکلی پیش آمد. دوباره تلاش کنید."
      />
      <View className="w-full max-w-[360px] gap-3 self-center px-8">
        <AppButton size="lg" label="تلاش دوباره" loading={isAsking} onPress={tryAgain} />
        {isHome ? null : <AppButton variant="outline" size="lg" label="رفتن به خانه" onPress={goHome} />}
      </View>
    </View>
  );
}

/** A web build that was replaced no longer has the scripts that an open page asks for: only a new page helps. */
const isMissingScript = (error: Error) => Platform.OS === "web" && error.name === "AsyncRequireError";

/** What the broken screen has read may be what it broke over. Screens that still stand keep theirs until there is better. */
async function forgetBadReplies() {
  queryClient.removeQueries({ type: "inactive" });
  await queryClient.refetchQueries({ type: "active" });
}
