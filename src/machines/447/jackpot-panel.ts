import { BonusGames } from '../../bonus/api.ts';
import { inRegularSpin, type Spin, triggers } from '../../machine/answer.ts';
import { idOf, jackpotsOf } from '../../machine/kit/jackpots.ts';
import { feature, type Machine } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { text } from '../../runtime/record.ts';

/** The lights of a plate, by the number of its jackpot: another one for each way in which it can be won. */
const [regularPattern, freeSpinPattern, bonusPattern] = ['jackpot_regular_{0}', 'jackpot_freespin_{0}', 'jackpot_bonus_{0}'] as const;
export const lightPatterns = [regularPattern, freeSpinPattern, bonusPattern] as const;
export const lightOf = (pattern: string, jackpot: string | number): string => pattern.replace('{0}', String(jackpot).replace(/\D/g, ''));

const won = triggers('PERSONAL_JACKPOT_WON', { jackpotType: text });
/** In the order in which the answer tells them. */
export function jackpotIds(spin: Spin): string[] {
  const told = won({ triggers: spin.triggers.filter(({ triggerType }) => triggerType === 'PERSONAL_JACKPOT') });
  const pattern = inRegularSpin(spin) ? regularPattern : freeSpinPattern;
  return told.map(({ jackpotType }) => lightOf(pattern, jackpotType));
}

const hasPlate = (machine: Machine, jackpot: string): boolean =>
  Object.keys(jackpotsOf(machine).tiers).some((tier) => idOf(tier, jackpotsOf(machine)) === jackpot);

/** Light runs over the plate of each jackpot that has been won: on the nets, or from a pot. */
export const jackpotPanel = feature({
  model: (spin) => jackpotIds(spin),
  play: {
    init: (_, m) => () =>
      void m.host.on(
        BonusGames.jackpotWin,
        ({ jackpotType }) =>
          hasPlate(m.machine, String(jackpotType)) && m.beside('jackpot panel', play(lightOf(bonusPattern, jackpotType), 'win')),
      ),
    beforeWinLines: (lights, { machine }) =>
      lights.filter((light) => hasPlate(machine, light.replace(/\D/g, ''))).map((light) => play(light, 'win')),
  },
});
