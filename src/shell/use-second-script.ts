import { useEffect, useState } from "react";

export type SecondScript = typeof import("./second-script");
let arrived: SecondScript | undefined;

export async function secondScript(): Promise<SecondScript> {
  arrived = await import("./second-script");
  return arrived;
}

/**
 * Returns the second script, or undefined until it has loaded. Used instead of React's `lazy`, which could delay the
 * content by another 300 ms.
 */
export function useSecondScript(): SecondScript | undefined {
  const [script, setScript] = useState(arrived);
  useEffect(() => {
    const fail = (error: unknown) =>
      setScript(() => {
        throw error;
      });
    if (!script) secondScript().then(setScript, fail);
  }, [script]);
  return script;
}
