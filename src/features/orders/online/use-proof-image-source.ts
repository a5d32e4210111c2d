import { useAuthorizedImage } from "../use-authorized-image";
import { proofImagePath } from "./api";

/** The picture of a bank transfer; none for those who may not see it. */
export const useProofImageSource = (proofId: string | null) =>
  useAuthorizedImage(proofId ? proofImagePath(proofId) : null);
