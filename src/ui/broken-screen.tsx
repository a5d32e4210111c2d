import { type ErrorBoundaryProps, router, usePathname } from "expo-router";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Component, type PropsWithChildren, useEffect, useState } from "react";
import { Platform, View } from "react-native";
import { NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { logError } from "@/core/log";
import { queryClient } from "@/core/query-client";
import { AppButton } from "./app-button";
import { EmptyState } from "./list/empty-state";

/**
 * On these paths, the error screen has no button to the home screen. "/" is included because the router reports that
 * path when it has lost its state in a crash of the whole app. A retry then opens the home screen anyway.
 */
const HOME_PATHS = ["/", "/dashboard"];

/** Replaces a screen, or the whole app, that threw while rendering. Must work without the app's providers. */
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

/** Error boundary around a whole folder of screens. The router has its own boundary around each single screen. */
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

/**
 * Whether a lazily loaded script could not be fetched. After a new web build is deployed, the scripts of a page that is
 * already open no longer exist, so only reloading the page helps.
 */
const isMissingScript = (error: Error) => Platform.OS === "web" && error.name === "AsyncRequireError";

/**
 * Invalid cached data may have caused the crash, so all of it is removed or refetched. Queries of mounted screens are
 * only refetched. These screens keep showing their old data meanwhile, so that a form does not lose what was typed.
 */
async function forgetBadReplies() {
  queryClient.removeQueries({ type: "inactive" });
  await queryClient.refetchQueries({ type: "active" });
}
