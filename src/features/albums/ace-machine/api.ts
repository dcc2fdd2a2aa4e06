import { request, topic } from '../../../runtime/bus.ts';

/** The small slot machine that belongs to the albums. Ace cards bring its spins. */
export const AceMachine = topic('GB.AceMachine', {
  /** Of the album that the player collects, unless another is named. */
  open: request<{ albumId?: number }>('OpenAceMachine'),
  /** How many spins the player holds; nothing when that can't be told now. */
  getSpins: request<{ albumId?: number }, number | undefined>('GetAceMachineSpins', undefined),
});
