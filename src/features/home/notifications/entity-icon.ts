/*
 * Picks an icon by the entity type of a notification, with a bell for types that are missing or
 * unknown.
 */
import Archive from "lucide-react-native/icons/archive";
import Bell from "lucide-react-native/icons/bell";
import MessageCircleMore from "lucide-react-native/icons/message-circle-more";
import Package from "lucide-react-native/icons/package";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Sparkles from "lucide-react-native/icons/sparkles";
import type { IconComponent } from "@/ui/icon";

/**
 * The key type allows undefined, so a notification without an entity type can be looked up
 * directly. It finds no entry and gets the bell.
 */
const ICONS = new Map<string | undefined, IconComponent>([
  ["order", ReceiptText],
  ["ticket", MessageCircleMore],
  ["product", Package],
  ["inventory", Archive],
  ["studio_run", Sparkles],
]);

/** The icon for what a notification is about. */
export const entityIcon = (entityType: string | undefined): IconComponent => ICONS.get(entityType) ?? Bell;
