export const CHANNEL_KINDS = [
  "TELEGRAM_BOT",
  "BALE_BOT",
  "TELEGRAM_BUSINESS",
  "INSTAGRAM",
  "STOREFRONT_WIDGET",
] as const;
export type ChannelKind = (typeof CHANNEL_KINDS)[number];

export type ConversationStatus = "OPEN" | "PENDING" | "SNOOZED" | "RESOLVED";
/** Who answers the customer now. */
export type Responder = "HUMAN" | "AI" | "RULES";

export type ConversationContact = { displayName?: string | null; username?: string | null };

export type ConversationSummary = {
  id: number;
  /** Increases with every change. The copy with the higher version is newer; if both are equal, `updatedAt` decides. */
  version: number;
  status: ConversationStatus;
  channelKind: ChannelKind;
  contact: ConversationContact;
  assigneeAdminId?: number | null;
  responder: Responder;
  /**
   * The staff member who answers the customer. If null while `responder` is "HUMAN", the customer is waiting for any
   * staff member, unless the conversation is resolved.
   */
  responderAdminId?: number | null;
  unreadCount: number;
  waitingSince?: string | null;
  tagIds?: number[];
  lastMessageAt?: string | null;
  lastMessageDirection?: "INBOUND" | "OUTBOUND";
  lastMessagePreview?: string | null;
  updatedAt: string;
};

export type DeliveryStatus =
  "PENDING" | "SENDING" | "SENT" | "DELIVERED" | "READ" | "FAILED" | "BLOCKED" | "DROPPED";

export type MessageAttachment = {
  /** "image", "video", "voice", "audio" or "sticker"; anything else is a file. */
  kind?: string | null;
  status: "PENDING" | "READY" | "FAILED";
  url?: string | null;
  fileName?: string | null;
  mimeType?: string | null;
  storageKey: string;
  durationSeconds?: number;
};

/** `amount` is in major units; `currencyLabel` is shown after it. */
export type LabelledAmount = { amount: number; currencyLabel?: string | null };

export type ProductCard = {
  productId: number;
  variantId: number;
  title: string;
  variantLabel?: string | null;
  imageUrl?: string | null;
  price?: LabelledAmount | null;
  originalPrice?: LabelledAmount | null;
  discountPercent?: number | null;
  inStock: boolean;
  url?: string | null;
};

export type CheckoutItem = { variantId: number; quantity: number };

export type CheckoutLink = {
  url: string;
  expiresAt: string;
  subtotal?: LabelledAmount | null;
  items: (CheckoutItem & { title: string; variantLabel?: string | null })[];
};

export type MessageButton = { type: string; label: string; url?: string | null };

export type PickedImage = { uri: string; name: string; mimeType?: string };

export type OutgoingAttachment = {
  storageKey: string;
  kind: string;
  mimeType?: string | null;
  fileName?: string | null;
};

export type SendInput = {
  clientMessageId: string;
  text: string | null;
  image: PickedImage | null;
  /** Set once the image is uploaded, so that another try does not upload it again. */
  attachment: OutgoingAttachment | null;
  savedReplyId: number | null;
  replyMode: "private" | "public" | null;
};

/** Extra data of a message that is still being sent or has failed to send. */
export type LocalMessage = {
  clientMessageId: string;
  state: "sending" | "failed";
  error?: string;
  previewUri: string | null;
  retry: SendInput;
};

export type ConversationMessage = {
  /** "local:…" until the server's copy of the message replaces the local one. */
  id: number | string;
  conversationId: number;
  clientMessageId?: string | null;
  direction: "INBOUND" | "OUTBOUND";
  /** "ADMIN", "AI", "RULE" or "SYSTEM"; anything else is the customer. */
  authorKind: string;
  authorAdminId?: number | null;
  surface: string;
  text?: string | null;
  attachments?: MessageAttachment[] | null;
  payload?: {
    productCard?: ProductCard;
    productCards?: ProductCard[];
    checkoutLink?: CheckoutLink;
    buttons?: MessageButton[];
  } | null;
  deliveryStatus: DeliveryStatus;
  deliveryErrorCode?: string | null;
  createdAt: string;
  sentAt?: string | null;
  /** The local URI of the picked image, shown until the attachment has a URL. */
  previewUri?: string;
  local?: LocalMessage;
};

export type ConversationEvent = {
  id: number;
  conversationId: number;
  type: string;
  actorKind: string;
  actorAdminId?: number | null;
  data?: unknown;
  body?: string | null;
  createdAt: string;
};

export type TimelineItem =
  { kind: "message"; message: ConversationMessage } | { kind: "event"; event: ConversationEvent };

export type OpenCart =
  | { kind: "BOT_CART"; id: number; itemCount: number; updatedAt: string }
  | { kind: string; saleOrderId: number; orderNumber: string; total: number; updatedAt: string };

export type PanelCustomer = {
  displayName: string;
  mobile?: string | null;
  orderCount: number;
  totalPaid: LabelledAmount;
  recentOrders: { id: number; orderNumber: string; status: string; total: number; createdAt: string }[];
  openCarts: OpenCart[];
};

export type PanelCheckoutLink = {
  id: number;
  itemCount: number;
  createdAt: string;
  saleOrderId?: number | null;
  openedAt?: string | null;
  openCount: number;
  expiresAt: string;
};

export type ContactPanel = {
  contact: ConversationContact & { channelKind: ChannelKind; blocked: boolean };
  /** The shop's customer that this contact is linked to. */
  party?: PanelCustomer | null;
  /** A customer recognized in another way, which `via` names. Ignored if `party` is set. */
  customer?: (PanelCustomer & { via: "STOREFRONT_SESSION" | "SALE_BOT_PROFILE" | "PARTY" }) | null;
  checkoutLinks: PanelCheckoutLink[];
};

export const CONVERSATION_TAG_COLORS = [
  "gray",
  "red",
  "orange",
  "amber",
  "green",
  "teal",
  "blue",
  "indigo",
  "purple",
  "pink",
] as const;
export type ConversationTagColor = (typeof CONVERSATION_TAG_COLORS)[number];

export type ConversationTag = {
  id: number;
  name: string;
  color: ConversationTagColor;
  conversationCount: number;
};
export type SavedReply = { id: number; title: string; shortcut?: string | null; body: string };
export type TeamMember = { id: number; name: string; avatarUrl?: string };

export type InboxView = "all" | "mine" | "unassigned" | "waiting";
export type InboxFilters = {
  view: InboxView;
  statuses: ConversationStatus[];
  channel: ChannelKind | null;
  unreadOnly: boolean;
  search: string;
  tagIds: number[];
  needsReply: boolean;
};

export const UNREAD_FILTERS: InboxFilters = {
  view: "all",
  statuses: [],
  channel: null,
  unreadOnly: true,
  search: "",
  tagIds: [],
  needsReply: false,
};
/** The statuses that the conversation list shows by default. */
export const DEFAULT_STATUSES: ConversationStatus[] = ["OPEN", "PENDING"];

export type ConversationPage = {
  items: ConversationSummary[];
  nextCursor: string | null;
  hasMore: boolean;
  /** The position in the changes feed when this list was read. Later changes are requested from there. */
  syncCursor: string;
};
export type ChangesPage = { items: ConversationSummary[]; nextCursor: string; hasMore: boolean };
/** `items` are sorted newest first; `nextCursor` requests older ones. */
export type TimelinePage = { items: TimelineItem[]; nextCursor: string | null; hasMore: boolean };

export type InboxLiveEvent =
  | { type: "conversation.updated"; conversation: ConversationSummary }
  | { type: "message.created"; message: ConversationMessage }
  | { type: "event.created"; event: ConversationEvent }
  | {
      type: "message.updated";
      conversationId: number;
      messageId: number;
      deliveryStatus: DeliveryStatus;
      deliveryErrorCode?: string | null;
    };
