import { type ErrorBoundaryProps, router, usePathname } from "expo-router";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Component, type PropsWithChildren, useEffect, useState } from "react";
import { Platform, View } from "react-native";
import { NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { logError } from "@/core/log";
import { queryClient } from "@/core/query-client";
import { AppButton } from "./app-button";
import { EmptyState } from "./list/empty-state";

/** Where the whole app broke, a new start leads home; the router has lost its place by then. */
const HOME_PATHS = ["/", "/dashboard"];

/** In place of a screen, or of the whole app, that could not be drawn. It stands without the app's providers. */
export function BrokenScreen({ error, retry }: ErrorBoundaryProps) {
  const isHome = HOME_PATHS.includes(usePathname());
  const [isAsking, setIsAsking] = useState(false);
  useEffect(() => logError("A screen could not be drawn:", error), [error]);

  const tryAgain = async () => {
    setIsAsking(true);
    if (isMissingScript(error) && navigator.onLine) return window.location.reload();
    await forgetBadReplies();
    await retry();
    setIsAsking(false);
  };

  return (
    <View className="flex-1 justify-center bg-background">
      <EmptyState
        icon={TriangleAlert}
        title="این صفحه باز نشد"
        message={isMissingScript(error) ? NETWORK_ERROR_MESSAGE : "مشکلی پیش آمد. لطفاً دوباره تلاش کنید."}
      />
      <View className="w-full max-w-[360px] gap-3 self-center px-8">
        <AppButton size="lg" label="تلاش دوباره" loading={isAsking} onPress={tryAgain} />
        {isHome ? null : (
          <AppButton
            variant="outline"
            size="lg"
            label="رفتن به خانه"
            onPress={() => router.dismissTo("/(tabs)/dashboard")}
          />
        )}
      </View>
    </View>
  );
}

/** Around a whole folder of screens. The router has a boundary of its own for each screen. */
export class FolderBoundary extends Component<PropsWithChildren, { error?: Error }> {
  override state: { error?: Error } = {};
  static getDerivedStateFromError = (error: Error) => ({ error });
  private readonly retry = () =>
    new Promise<void>((done) => this.setState({ error: undefined }, () => done()));

  override render() {
    const { error } = this.state;
    return error ? <BrokenScreen error={error} retry={this.retry} /> : this.props.children;
  }
}

/** A web build that was replaced no longer has the scripts that an open page asks for: only a new page helps. */
const isMissingScript = (error: Error) => Platform.OS === "web" && error.name === "AsyncRequireError";

/**
 * What the screen broke over may lie in the cache. Screens that still stand show what they have until there is better:
 * a form among them would lose what was typed.
 */
async function forgetBadReplies() {
  queryClient.removeQueries({ type: "inactive" });
  await queryClient.refetchQueries({ type: "active" });
}
