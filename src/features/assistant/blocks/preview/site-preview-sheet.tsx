/*
 * Shows the live preview in a sheet, driven by the state from `useSitePreview`. A failed state
 * gives a message, a retry and the fallback; a frame state mounts the web view. Messages and load
 * errors from the web view go back into the hook, which decides the next state.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useTheme } from "@/ui/theme/use-theme";
import { BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockHint } from "../kit/block-card";
import type { BlockSheetProps } from "../kit/block-views";
import { OptionalWebView } from "./optional-web-view";
import { PreviewFallback } from "./preview-fallback";
import { mayLoad, useSitePreview } from "./use-site-preview";

export function SitePreviewSheet({ block, chatId, isOpen, onClose }: BlockSheetProps<SitePreviewBlockProps>) {
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title={block.props.title}
      // Dragging must scroll the site, not move the sheet.
      movesByContent={false}
      scrolls={false}
    >
      <SitePreviewBody chatId={chatId} props={block.props} />
    </AppSheet>
  );
}

/**
 * A separate component, so that the hooks for the preview run inside the sheet's content.
 */
function SitePreviewBody({ chatId, props }: { chatId: number; props: SitePreviewBlockProps }) {
  const { bottom } = useSafeAreaInsets();
  const { preview, retry, fail, takeMessage } = useSitePreview(chatId, props);
  // Retrying sets the state back to loading, which leaves this branch and requests a new ticket.
  if (preview.status === "failed") {
    return (
      <View className="flex-1 gap-3 p-5">
        <BlockHint>{preview.message}</BlockHint>
        <BlockButton label="تلاش دوباره" style={NATURAL_SIZE} onPress={retry} />
        <PreviewFallback chatId={chatId} props={props} />
      </View>
    );
  }
  // The web view must be mounted while `Preparing` still covers it, because the page inside it
  // sends the message that sets `ready`. A new ticket brings a frame with `ready` false, so the
  // cover returns until the new page answers.
  return (
    <View className="flex-1" style={{ marginBottom: bottom }}>
      {preview.status === "frame" && OptionalWebView ? (
        <OptionalWebView
          source={{ html: preview.html, baseUrl: preview.baseUrl }}
          originWhitelist={["*"]}
          javaScriptEnabled
          domStorageEnabled
          setSupportMultipleWindows={false}
          allowsBackForwardNavigationGestures={false}
          mixedContentMode="never"
          onShouldStartLoadWithRequest={({ url }) => mayLoad(preview, url)}
          onMessage={({ nativeEvent }) => takeMessage(nativeEvent.data)}
          onError={fail}
        />
      ) : null}
      {preview.status === "frame" && preview.ready ? null : <Preparing />}
    </View>
  );
}

/**
 * Drawn after the web view and stretched over the whole parent, so it hides a page that is still
 * loading.
 */
function Preparing() {
  const { colors } = useTheme();
  return (
    <View className="items-center justify-center gap-3 bg-background" style={StyleSheet.absoluteFill}>
      <ActivityIndicator size="small" color={colors.link} />
      <BlockHint>پیش‌نمایش در حال آماده‌شدن است…</BlockHint>
    </View>
  );
}
