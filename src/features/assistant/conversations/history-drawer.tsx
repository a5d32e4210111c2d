/*
 * Slides a searchable list of chats in from the right edge, above a darkened backdrop. Opening it
 * starts a refetch, while the chats already held are shown at once. One shared progress value,
 * from 0 (closed) to 1 (open), drives both the backdrop's opacity and the panel's offset. The
 * `open` prop states the intent, whereas `isMounted` decides whether anything renders, and it lags
 * behind on closing so that the exit animation can play. Picking a row closes the drawer first and
 * then swaps the chat on screen.
 */
import { router } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { FlatList, Modal, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import type { ChatSummary } from "@/domain/assistant/chat-records";
import { matches } from "@/domain/text/search";
import { cn } from "@/ui/cn";
import { SearchField } from "@/ui/form/search-field";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE } from "@/ui/icon";
import { SecondTapCover } from "@/ui/second-tap-cover";
import { Text } from "@/ui/text";
import {
  FAST_OVERLAY_REANIMATED_ENTER_EASING,
  FAST_OVERLAY_REANIMATED_EXIT_EASING,
  FAST_OVERLAY_TIMING,
} from "@/ui/theme/motion";
import { useWindow } from "@/ui/windows";
import { useChats } from "../chats/api";
import { Spinner } from "../messages/trace/spinner";
import { getConversationList, isConversationActive, titleOf } from "./conversation-list";

/**
 * The backdrop's opacity when the drawer is fully open; halfway through the animation it is 0.16.
 */
const SCRIM_OPACITY = 0.32;

type ChatHistoryDrawerProps = {
  open: boolean;
  onClose: () => void;
  userId: string | null;
  currentChatId: string;
};

/** Lists the user's conversations in a drawer over the open one. */
export function ChatHistoryDrawer({ open, onClose, userId, currentChatId }: ChatHistoryDrawerProps) {
  useWindow(open, onClose);
  const { chats, fetchChats } = useChats(userId);
  const [query, setQuery] = useState("");
  const { isMounted, progress } = useDrawerMotion(open);
  // An effect event sees the latest `fetchChats` without being a dependency. The effect below
  // therefore runs when `open` changes, not each time the function's identity does.
  const refresh = useEffectEvent(fetchChats);
  useEffect(() => {
    if (open) void refresh();
  }, [open]);

  const { bottom } = useSafeAreaInsets();
  const { width: windowWidth } = useWindowDimensions();
  // The width is capped at 318 and otherwise leaves 16% of the window uncovered to tap on: a 360
  // wide window gives 302.4, a 400 wide one gives 318.
  const width = Math.min(318, windowWidth * 0.84);
  const scrim = useAnimatedStyle(() => ({ opacity: progress.get() * SCRIM_OPACITY }));
  // At progress 0 the panel is shifted right by its own width, which puts it just outside the
  // screen; at 1 the shift is 0.
  const panel = useAnimatedStyle(() => ({ transform: [{ translateX: (1 - progress.get()) * width }] }));
  // This return has to stay below the hooks, because React needs the same hooks to run on every
  // render.
  if (!isMounted) return null;

  const found = getConversationList(chats).filter(({ title }) => matches(query, title));
  // Choosing the chat that is already open just closes the drawer. Another chat replaces the
  // current route instead of being pushed, so going back does not walk through every chat visited
  // from here. Ids are compared as strings because the route parameter is one.
  const choose = ({ id }: ChatSummary) => {
    haptic.selection();
    onClose();
    if (String(id) !== currentChatId) {
      router.replace({ pathname: "/chat/[chatId]", params: { chatId: String(id) } });
    }
  };
  // The modal is permanently `visible` and has no animation of its own: mounting and unmounting
  // this component shows and hides it, and Reanimated moves its content.
  return (
    <Modal transparent visible animationType="none" statusBarTranslucent onRequestClose={onClose}>
      <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, BLACK, scrim]} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بستن"
        onPress={onClose}
        style={StyleSheet.absoluteFill}
      />
      <Animated.View accessibilityViewIsModal style={[PANEL, { width }, panel]}>
        <View className="flex-1 border-border border-l bg-background">
          <DrawerSearch query={query} onChange={setQuery} />
          <FlatList
            data={found}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <DrawerRow
                chat={item}
                isCurrent={String(item.id) === currentChatId}
                onPress={() => choose(item)}
              />
            )}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ padding: 8, paddingBottom: bottom + 8 }}
            ListEmptyComponent={
              <Text className="px-4 py-8 text-center text-[13px] text-muted-foreground">
                {query.trim() ? "چیزی پیدا نشد" : "هنوز گفتگویی نیست"}
              </Text>
            }
          />
        </View>
      </Animated.View>
      <SecondTapCover />
    </Modal>
  );
}

const BLACK = { backgroundColor: "#000000" };
/**
 * Pinned to the physical right edge, which matches the direction of the `translateX` above. The
 * width is added at render time since it depends on the window.
 */
const PANEL = { position: "absolute", top: 0, right: 0, bottom: 0 } as const;

/** Keeps the drawer mounted until its closing animation has finished. */
function useDrawerMotion(open: boolean) {
  const [isMounted, setIsMounted] = useState(open);
  // Starts at 0 even if the drawer is open on its first render, so it slides in in that case too.
  const progress = useSharedValue(0);
  useEffect(() => {
    if (open) {
      // Mounts before the animation's end, unlike closing, because there must be something on
      // screen to slide in.
      setIsMounted(true);
      const easing = FAST_OVERLAY_REANIMATED_ENTER_EASING;
      progress.set(withTiming(1, { duration: FAST_OVERLAY_TIMING.enter, easing }));
      return;
    }
    const easing = FAST_OVERLAY_REANIMATED_EXIT_EASING;
    progress.set(
      withTiming(0, { duration: FAST_OVERLAY_TIMING.exit, easing }, (isFinished) => {
        // The callback runs on the UI thread, so the state change has to be scheduled on the React
        // Native thread. If the drawer is reopened while closing, the new animation cancels this
        // one, `isFinished` is false and the drawer stays mounted.
        if (isFinished) scheduleOnRN(setIsMounted, false);
      }),
    );
  }, [open, progress]);
  return { isMounted, progress };
}

function DrawerSearch({ query, onChange }: { query: string; onChange: (query: string) => void }) {
  // The panel reaches under the status bar, so the inset is added to the 12 of normal padding.
  const { top } = useSafeAreaInsets();
  return (
    <View className="border-border border-b px-3 pb-3" style={{ paddingTop: top + 12 }}>
      <SearchField placeholder="جستجو" value={query} onChangeText={onChange} className="border-transparent" />
    </View>
  );
}

type DrawerRowProps = { chat: ChatSummary; isCurrent: boolean; onPress: () => void };

function DrawerRow({ chat, isCurrent, onPress }: DrawerRowProps) {
  const title = titleOf(chat);
  const isWaiting = chat.activity?.status === "AWAITING_INPUT";
  // Waiting takes precedence over working, so a row shows the dot or the spinner but not both.
  const isAtWork = !isWaiting && isConversationActive(chat);
  // The dot and the spinner have no text, so their meaning is appended to the row's label for
  // screen readers. Each text begins with a comma to set it apart from the title, and a finished
  // chat adds nothing.
  const state = (isWaiting && "، منتظر شما") || (isAtWork && "، در حال انجام") || "";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title + state}
      aria-selected={isCurrent}
      onPress={onPress}
      className={cn(
        "min-h-12 flex-row-reverse items-center gap-2 rounded-xl px-3 active:bg-surface-tertiary",
        isCurrent && "bg-surface-tertiary",
      )}
    >
      <Text numberOfLines={1} className="shrink text-[14px]">
        {title}
      </Text>
      {isWaiting ? <View className="size-2 rounded-full bg-accent" /> : null}
      {isAtWork ? <Spinner size={ICON_SIZE.xs} color="accent" /> : null}
    </Pressable>
  );
}
