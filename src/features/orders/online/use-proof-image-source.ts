import { useAuthorizedImage } from "../use-authorized-image";
import { proofImagePath } from "./api";

/** The picture that a customer has sent as proof of a bank transfer. Pass null if the user may not see it. */
export const useProofImageSource = (proofId: string | null) =>
  useAuthorizedImage(proofId ? proofImagePath(proofId) : null);
