import { useAuthorizedImage } from "../use-authorized-image";
import { proofImagePath } from "./api";

/** The customer's picture of a bank transfer. Pass null if the user may not see it. */
export const useProofImageSource = (proofId: string | null) =>
  useAuthorizedImage(proofId ? proofImagePath(proofId) : null);
