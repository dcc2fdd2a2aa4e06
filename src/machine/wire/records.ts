import { anything, byKey, type Field, flag, int, list, maybe, num, reader, text } from '../../runtime/record.ts';
import { type Grid, own, type Spin } from '../answer.ts';
import { grid, sent } from './forms.ts';

/** Parts of an answer that a few machines share. */

/** A converter: what a server tells under these names holds until it tells something else. */
export const toldOnce =
  (...names: string[]) =>
  (spin: Spin): Partial<Spin> => {
    const left = names.flatMap((name): [string, unknown][] => {
      const [now, before] = [spin, spin.before].map(own(name, anything));
      return now === undefined && before !== undefined ? [[name, before]] : [];
    });
    return left.length > 0 ? { part: { ...spin.part, ...Object.fromEntries(left) } } : {};
  };

const selectionModes = own('selectionModes', maybe({ modes: sent, lastSelectionMode: text }));
const betMultipliers = own('betMultipliers', { multipliers: byKey(num) });

/** The ways in which a base bet may be played, by what each costs, the cheapest first. */
export function betSelectionModes(spin: Spin, baseBet: number): { isEnabled: boolean; bets: number[]; lastMode: string } {
  const [told, { multipliers }] = [selectionModes(spin), betMultipliers(spin)];
  const bets = Object.keys(told?.modes ?? {}).map((mode) => (multipliers[mode] ?? 0) * baseBet);
  return { isEnabled: told !== undefined, bets: bets.sort((a, b) => a - b), lastMode: told?.lastSelectionMode ?? '' };
}

/** What features have replaced, by their ids, and the reels after all of them. For `own`. */
export const featureReplacements: Field<{ byFeature: ReadonlyMap<string, unknown>; finalViewReels: Grid | undefined }> = (raw, at) => {
  const { replacements, finalViewReel } = reader({ replacements: sent, finalViewReel: grid })(raw, at);
  return { byFeature: new Map(Object.entries(replacements)), finalViewReels: finalViewReel.length ? finalViewReel : undefined };
};

const outsideStart = reader({ ticket: text, dynamicSdkPath: text, dynamicSdkVersion: text, machineConfigs: anything, metadata: anything });

/** With what the machine service starts a machine that was built outside the client. */
export function wyxMachineServiceConfig(answer: unknown) {
  const { ticket, dynamicSdkPath, dynamicSdkVersion, machineConfigs, metadata } = outsideStart(answer, 'The start of the machine');
  return { ticket, sdkPath: dynamicSdkPath, sdkVersion: dynamicSdkVersion, machineConfig: { machineConfigs, metadata } };
}

const chosenItem = own('choose', int);
/**
 * What a pick on a legacy machine has to offer. Some servers tell it with the spin and some with the pick. The chosen content
 * lies under whatever the player takes, the others under the rest.
 */
export function pickIn<T>(spin: Spin, contentsIn: (spin: Spin) => readonly T[]) {
  const told = [spin, spin.before].find((each) => each && contentsIn(each).length > 0) ?? spin;
  const [contents, choice] = [contentsIn(told), chosenItem(told)];
  return { told, index: choice, chosen: contents[choice], others: contents.filter((_, i) => i !== choice) };
}

/** The number of the game that a spin has won, where a machine has several. */
export const minigameIdIn = own('minigameId', int);
/** Of the game or round that waits for the player, by which the server knows it. */
export const bonusIdIn = own('bonusId', int);
/** The icons that have won give way to others that fall in, at no cost. */
export const isCollapsing = own('isCollapsing', flag);
/** From which bets on a feature of the machine gives more, the lowest first. */
export const betRangesIn = own('betRanges', list(int));
/** What the marks on the symbols are worth, by their cells. */
export const watermarkValuesIn = own('watermark', byKey(num));
