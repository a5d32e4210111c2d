/** The frame of a reply, while it is written and after: it must not move when one takes the other's place. */
export const AI_MESSAGE_LAYOUT = {
  container: { width: "100%", alignSelf: "flex-end", paddingHorizontal: 12, paddingVertical: 8 },
  content: { width: "100%", gap: 8 },
  taskPanel: { width: "100%", marginBottom: 8, gap: 8 },
} as const;
