import { request, topic } from '../../../runtime/bus.ts';

export interface VerificationRequest {
  /** What the player wanted to do. */
  readonly source: string;
  /** Where the verification's last page leads. */
  readonly redirectUrl?: string;
}

/** Proof of who the player is and how old, given to a service outside the game. */
export const Verification = topic('GB.Verification', {
  isNeeded: request<void, boolean>('IsVerificationNeeded', false),
  /** Answers whether the player has passed. */
  verify: request<VerificationRequest, boolean>('Verify', false),
});
