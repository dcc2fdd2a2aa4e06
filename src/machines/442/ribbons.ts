import { cells, type FeatureState, keyOf, type Spin, type Trigger } from '../../machine/answer.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { jackpotsOf, jackpotsWon } from '../../machine/kit/jackpots.ts';
import { feature } from '../../machine/machine.ts';
import { progressive, progressiveState } from '../../machine/progressive.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { orEmpty } from '../../machine/wire/forms.ts';
import { flag, int, maybe } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** One for each jackpot, the smallest first: so many ribbons of a colour win it. */
export const ribbons = [
  { icon: 14, tier: 'mini', needs: 10 },
  { icon: 15, tier: 'minor', needs: 14 },
  { icon: 16, tier: 'major', needs: 20 },
] as const;
export const tiers = { mini: 5, minor: 15, major: 60 } as const;
/** Of the first ribbon; the others follow it. */
export const firstProgressive = 1;

const nodes = ribbons.map((_, i) => `jackpot_${i}`);

export const getCollectionFeatures = ({ states }: Pick<Spin, 'states'>): FeatureState[] =>
  states.filter(({ featureType }) => featureType === 'COLLECTION_FEATURE').sort((one, other) => one.featureId - other.featureId);
/** An answer may tell only what has changed. Among all that were told before, each collection keeps its kite. */
const rememberCollections = (spin: Spin): Partial<Spin> => {
  const told = new Set(getCollectionFeatures(spin).map(({ featureId }) => featureId));
  if (told.size >= nodes.length) return {};
  const untold = getCollectionFeatures(spin.before ?? { states: [] }).filter(({ featureId }) => !told.has(featureId));
  return { states: [...spin.states, ...untold.map((state) => ({ ...state, values: { ...state.values, COMPLETE: false } }))] };
};
const collection = orEmpty({ COMPLETE: flag, PROGRESS: maybe(int) });
/** In the order of the kites, whatever number the server begins with. Until it has told all of them, their numbers are places. */
function collectionsIn(spin: Pick<Spin, 'states'>) {
  const told = getCollectionFeatures(spin);
  const areAllTold = told.length >= nodes.length;
  return nodes.map((_, kite) => collection((areAllTold ? told[kite] : told.find(({ featureId }) => featureId === kite))?.values));
}
const completeIn = (spin: Spin): number[] => collectionsIn(spin).flatMap(({ COMPLETE }, kite) => (COMPLETE ? kite : []));
export const getCollectibleFeatureTriggers = ({ triggers }: Pick<Spin, 'triggers'>): Trigger[] =>
  triggers.filter(({ targetType, winType }) => targetType === 'COLLECTIBLE' && winType === 'CHANGED_PROGRESS');

/** The kite that has won rises, and the others make way for it. */
const setJackpotHighlight = (won: number, isNew: boolean): Step<Slot> => [
  isNew && play(nodes[won]!, 'active_top_1'),
  nodes.map((node, i) => set(node, i === won ? 'active_top_2' : 'trigger')),
];
const resetHighlight: Step<Slot> = nodes.map((node) => set(node, 'default'));

/** The only progressive there is belongs to the wind, whatever its number. */
const hasOwnProgressives = (spin: Spin) => ribbons.filter((_, i) => progressiveState(spin, firstProgressive + i)).length > 1;

const show = (spin: Spin) =>
  ribbons.map(({ needs }, i) => {
    const { progress, size: told } = progressive(spin, firstProgressive + i);
    const isOwn = hasOwnProgressives(spin) && progressiveState(spin, firstProgressive + i) !== undefined;
    const [tied, size] = isOwn ? [progress, told] : [collectionsIn(spin)[i]?.PROGRESS, 0];
    return setText(`${nodes[i]}.value`, tied === undefined ? '' : `${tied}/${size || needs}`);
  });

/** Ribbons are tied to the kite of their colour. A kite with all of its ribbons flies off and brings its jackpot. */
export const collections = feature({
  play: {
    init: (_, m) => show(atChosen(m)),
    betChosen: (_, m) => show(atChosen(m)),
    afterReelsStop: (spin) =>
      getCollectibleFeatureTriggers(spin).length > 0 && [
        par(
          ...ribbons.map(({ icon }, i) => {
            const found = cells(spin, icon).map(keyOf);
            return found.length > 0 && [flyCopies(found, nodes[i]!), play(`${nodes[i]}.ribbon`, 'tie')];
          }),
        ),
        show(spin),
      ],
    beforeWinLines: (spin, m) => {
      const before = spin.before ? completeIn(spin.before) : [];
      const wins = new Set(jackpotsWon(spin, jackpotsOf(m.machine)).map(({ tier }) => tier));
      const isNew = (kite: number) => !before.includes(kite) || wins.has(ribbons[kite]!.tier);
      const won = completeIn(spin);
      const show = won.map((kite) => setJackpotHighlight(kite, isNew(kite)));
      return won.some(isNew) ? locked(show) : show;
    },
    duringWinLines: (spin) => completeIn(spin).length > 0 && resetHighlight,
  },
  takes: ribbons.map(({ icon }) => icon),
  brings: {
    pictures: Object.fromEntries(ribbons.map(({ icon, tier }) => [icon, `442-${tier}-ribbon`])),
    converters: [rememberCollections],
  },
});
