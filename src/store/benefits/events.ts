import type { SceneNode } from '../../engine/nodes/node.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import type { PaymentPageType } from '../../runtime/server/kinds.ts';
import type { Benefit } from '../pages/benefits.ts';

export interface ExtraBenefitsRequest {
  readonly paymentPageType: PaymentPageType;
  /** The dynamic asset whose text "moreInfoLink" leads to a page about the benefits. */
  readonly assetId?: string;
  readonly benefits: readonly Benefit[];
  readonly withStamps?: boolean;
  readonly withSideBenefits?: boolean;
}
type WithHolder = ExtraBenefitsRequest & { readonly holder: SceneNode };

export const ExtraBenefits = topic('GB.ExtraBenefits', {
  /** Heard by `useExtraBenefitsBox`. */
  requested: event<ExtraBenefitsRequest>('ExtraBenefitsRequested'),
  /** Shows a box for as long as the holder lives. */
  showPanel: request<WithHolder, boolean>('ShowBenefitsPanel', false),
  /** For the stamp cards, which fill the holder. */
  stampsWanted: event<WithHolder>('ExtraBenefitsStampsWanted'),
  maximizeStarted: event('MaximizeStart'),
  maximizeEnded: event('MaximizeEnd'),
  minimizeStarted: event('MinimizeStart'),
});
