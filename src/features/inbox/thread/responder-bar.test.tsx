import { render, screen } from "@testing-library/react";
import { Keyboard } from "react-native";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import type { ConversationSummary } from "@/domain/inbox/records";
import { ResponderBar } from "./responder-bar";

const ME = 1;
const summary: ConversationSummary = {
  id: 300,
  version: 1,
  status: "OPEN",
  channelKind: "INSTAGRAM",
  contact: {},
  responder: "HUMAN",
  unreadCount: 0,
  updatedAt: "",
};

test.each([
  ["hidden from the responder", ME, 0],
  ["shown to others, who may want to take over", 2, 1],
])("while the keyboard covers half of a small phone, the bar is %s", (_, responderAdminId, shown) => {
  Object.assign(Keyboard, { metrics: () => ({ height: 300 }) });
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <ResponderBar
        summary={{ ...summary, responderAdminId }}
        myAdminId={ME}
        canReply
        busy={false}
        nameOf={() => "نگار"}
        onTakeOver={() => {}}
        onRelease={() => {}}
      />
    </SafeAreaInsetsContext>,
  );
  expect(screen.queryAllByRole("button")).toHaveLength(shown);
});
