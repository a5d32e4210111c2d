export type NotificationItem = {
  id: number;
  title: string;
  body: string;
  createdAt: string;
  readAt?: string | null;
  /** A path of the web panel. */
  deepLink?: string | null;
  entityType?: string;
};

export type NotificationPage = { items: NotificationItem[]; nextCursor: number | null; unreadCount: number };

export type NotificationEventSetting = {
  key: string;
  entityType: string;
  title: string;
  description: string;
  inApp: boolean;
  push: boolean;
};

export type NotificationSettings = { events: NotificationEventSetting[] };

/** `events` is keyed by event key. Events and fields that are left out keep their value. */
export type NotificationSettingsPatch = {
  events: Record<string, Partial<Pick<NotificationEventSetting, "inApp" | "push">>>;
};
