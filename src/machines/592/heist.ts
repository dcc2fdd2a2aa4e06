import { keyOf, ownLike, type Spin } from '../../machine/answer.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { changeBeneath, flight, play, playSound, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { skippable } from '../../machine/steps/panel.ts';
import { int, maybe } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** What the raccoon leaves where a symbol was. */
export const [blueIconId, goldIconId] = [12, 13] as const;
export const [torchScene, lootScene] = ['slot/heist/torch.object', 'slot/heist/loot.object'] as const;
export const [heistCounterTxtNodeId, heistIconGoldNodeId, animIconNodeAmount] = ['txt_heist', 'heist_gold', 4] as const;
export const blueIconNodeId = (k: number) => `heist_blue_${k}`;

const told = ownLike('heistCounter', ['currentAmount'], maybe({ currentAmount: int }));

export interface HeistModel {
  readonly currentAmount: number;
  readonly replaceIcons: readonly { readonly iconId: number; readonly position: string }[];
}
function heistModel(spin: Spin): HeistModel {
  const loot = changes(spin).filter(({ toIcon }) => toIcon === blueIconId || toIcon === goldIconId);
  return {
    currentAmount: told(spin)?.currentAmount ?? loot.length,
    replaceIcons: loot.map(({ position, toIcon }) => ({ iconId: toIcon, position: keyOf(position) })),
  };
}

/** The pockets that the loot goes into: blue ones take turns, and a gold bar takes a turn without using one. */
export const pocketsFor = (icons: readonly { readonly iconId: number }[]): string[] =>
  icons.map(({ iconId }, i) => (iconId === goldIconId ? heistIconGoldNodeId : blueIconNodeId(1 + (i % animIconNodeAmount))));

/** How all of it ends, also for who does not want to watch. */
export const settle = ({ currentAmount, replaceIcons }: HeistModel): Step<Slot> =>
  currentAmount > 0 && [
    setText(heistCounterTxtNodeId, currentAmount),
    par(...pocketsFor(replaceIcons).map((node) => set(node, 'default'))),
  ];

const steal = ({ position, iconId }: HeistModel['replaceIcons'][number], spin: Spin, i: number): Step<Slot> => {
  const { position: cell } = changes(spin).find((each) => keyOf(each.position) === position)!;
  return [wait(180 * i), changeBeneath({ scene: torchScene, before: 'shine' }, cell, iconId)];
};

const showChosen: Step<Slot> = (m) => setText(heistCounterTxtNodeId, heistModel(atChosen(m)).currentAmount);

/** A raccoon tiptoes through the vault and turns symbols into loot. */
export const heist = feature({
  model: heistModel,
  play: {
    init: () => showChosen,
    betChosen: () => showChosen,
    afterReelsStop: (model, { spin }) => {
      const { replaceIcons, currentAmount } = model;
      const pockets = pocketsFor(replaceIcons);
      const looks = replaceIcons.map(({ iconId }) => ({ loot: { state: iconId === goldIconId ? 'gold' : 'blue' } }));
      return [
        replaceIcons.length > 0 &&
          skippable(
            playSound('heist'),
            play('raccoon', 'sneak'),
            par(...replaceIcons.map((each, i) => steal(each, spin, i))),
            par(
              ...replaceIcons.map(({ position: from }, i) => [
                wait(130 * i),
                flight(lootScene, { from, to: pockets[i]!, ms: 560, bow: 0.3, texts: looks[i]!, during: 'fly' }),
                play(pockets[i]!, 'collect'),
              ]),
            ),
          ),
        settle(model),
        currentAmount === 0 && setText(heistCounterTxtNodeId, 0),
      ];
    },
  },
  takes: [blueIconId, goldIconId],
  brings: {
    stops: [undoChanges],
    pictures: { [blueIconId]: '592-sapphire', [goldIconId]: '592-gold' },
    sounds: { heist: 'scatter-2' },
  },
});
