/** Shared by the live and the finished reply, so that nothing moves when the finished one replaces the live one. */
export const AI_MESSAGE_LAYOUT = {
  container: { width: "100%", alignSelf: "flex-end", paddingHorizontal: 12, paddingVertical: 8 },
  content: { width: "100%", gap: 8 },
  taskPanel: { width: "100%", marginBottom: 8, gap: 8 },
} as const;
