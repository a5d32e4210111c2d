import type { ComponentProps } from "react";
import { useLiveText } from "../../connection/use-live-text";
import { StreamingMessage } from "./streaming-message";

type LiveMessageProps = Omit<ComponentProps<typeof StreamingMessage>, "partialText"> & {
  textOf: number | null | undefined;
};

/** The reply that is being written. Only this component rerenders with each piece of its text. */
export const LiveMessage = ({ textOf, ...run }: LiveMessageProps) => (
  <StreamingMessage partialText={useLiveText(textOf)} {...run} />
);
