import { useState } from "react";

/** Whether `isSo` is or ever was true. For example, a sheet need not render anything before it first opens. */
export function useWasEver(isSo: boolean): boolean {
  const [was, setWas] = useState(isSo);
  if (isSo && !was) setWas(true);
  return was || isSo;
}
