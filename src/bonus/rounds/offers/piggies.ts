import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { flag, int, list, num, or } from '../../../runtime/record.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import { additionalForm, type RoundAnswer, type RoundMoment } from '../api.ts';
import { roundGame } from '../round-game.ts';
import { multipliers, things } from './deal.ts';
import { showOffer } from './offer.ts';

const readAdded = additionalForm({
  isFirstClick: flag,
  isLastPickInRound: flag,
  isOffer: flag,
  isOfferDeclined: flag,
  isLastOffer: flag,
  offer: num,
  /** The last round: what was kept or traded for, and what the other one hid. */
  wonMultiplier: or(int, -1),
  otherMultiplier: or(int, -1),
  smashed: list({ item: int, multiplier: int }),
  restoredFirstItem: or(int, -1),
  restoredDimmedItems: list(int),
  restoredDimmedMultiplers: list(int),
  restoredSelectedItems: list(int),
});
/** The player's own piggy is the first that they have picked, also where its number is not told: it may be 0. */
function readDeal(answer: RoundAnswer): ReturnType<typeof readAdded> {
  const deal = readAdded(answer);
  return deal.restoredFirstItem < 0 ? { ...deal, restoredFirstItem: answer.userChoices?.[0] ?? -1 } : deal;
}

const model = (answer: RoundAnswer, moment: RoundMoment) => {
  const { wonMultiplier: won, otherMultiplier: other, ...told } = readDeal(answer);
  return {
    ...told,
    won,
    other,
    picksLeft: answer.bonusMaxLevel,
    level: answer.bonusLevel,
    totalWin: answer.totalWin,
    item: answer.userSelection,
    isBack: moment === 'restore',
  };
};
type Deal = ReturnType<typeof model>;

/** Lettered piggy banks. One is the player's own; the wolf smashes the others, and offers coins after each round. */
export default roundGame({
  scenes: ['RoundPiggies/scene@.object'],
  needs: [`item_[0..${things - 1}]`, `multiplier_[0..${multipliers.length - 1}]`, 'btn_take', 'btn_decline', 'plank', 'hammer'],
  model,
  isBack: (answer) => readDeal(answer).restoredFirstItem >= 0,
  plays(game) {
    const random = new Random();
    const held = new Set<number>();

    const fly = (letters: string, item: number, { set, move, place }: Actions, home: string): Step<Host> => [
      set(letters, `item_${item}`),
      set(letters, 'show'),
      place(letters, home),
      move(letters, `item_${item}`, 340),
    ];
    const getRoundInfoAnimations = ({ picksLeft, level }: Deal, { text, set, play }: Actions): Step<Host> => [
      text('txt_round_picks', picksLeft),
      text('txt_round', level + 1),
      set('sound_round', `play${level}`),
      play('round_info', 'show'),
      set('round_info', 'default'),
    ];
    const getPigFlyingAmination = (item: number, withVoice: boolean, actions: Actions): Step<Host> => {
      const { set, play } = actions;
      return [
        fly('mascot_letters', item, actions, 'hammer'),
        set('mascot_letters', 'hide'),
        par(
          play(`item_${item}`, 'anim'),
          play('hammer', 'idle'),
          withVoice && [set('sound_smashing', `play${random.nextInRange(0, 4)}`), set('sound_smashing', 'default')],
        ),
      ];
    };
    const showPicks = (picksLeft: number, { set, text }: Actions) => [set('announcement', 'picks'), text('txt_picks_left', picksLeft)];
    /** The wolf smashes all that were picked in this round, and what was in them is lost for the player. */
    const lastPick = ({ smashed }: Deal, actions: Actions): Step<Host> =>
      smashed.map(({ item, multiplier }, i) => [
        getPigFlyingAmination(item, i % 2 === 0, actions),
        actions.play(`multiplier_${multiplier}`, 'anim'),
        actions.set(`multiplier_${multiplier}`, 'dim'),
      ]);
    const restoredItemsState = (step: Deal, actions: Actions): Step<Host> => {
      const { set } = actions;
      return [
        set(`item_${step.restoredFirstItem}`, 'dimmed'),
        fly('plank_letters', step.restoredFirstItem, actions, 'plank_place'),
        actions.move('plank_letters', 'plank_place', 200),
        set('plank', 'static'),
        step.restoredDimmedItems.map((item) => set(`item_${item}`, 'dimmed')),
        step.restoredDimmedMultiplers.map((multiplier) => set(`multiplier_${multiplier}`, 'dim')),
        step.restoredSelectedItems.map((item) => set(`item_${item}`, 'picked')),
      ];
    };
    return {
      choices: ({ isOffer, isLastOffer }) => ({
        items: [`item_[0..${things - 1}]`, 'btn_take', 'btn_decline'],
        isLive: (item) => (isOffer || isLastOffer ? item >= things : item < things && !held.has(item)),
      }),
      start: (step, actions) => [actions.sound('sound_bg'), actions.play('game', 'show'), actions.set('announcement', 'first')],
      restore: (step, actions) => {
        for (const item of [step.restoredFirstItem, ...step.restoredDimmedItems, ...step.restoredSelectedItems]) held.add(item);
        return [
          actions.sound('sound_bg'),
          restoredItemsState(step, actions),
          showPicks(step.picksLeft, actions),
          (step.isOffer || step.isLastOffer) && showOffer(step.offer, step.isLastOffer, actions),
        ];
      },
      picked(item, { set, play, ...actions }, last) {
        if (item >= things) return play('offer', 'default');
        held.add(item);
        if (last.isFirstClick)
          return [
            play(`item_${item}`, 'own'),
            fly('plank_letters', item, { set, play, ...actions }, `item_${item}`),
            actions.move('plank_letters', 'plank_place', 600),
            set('plank', 'static'),
          ];
        if (last.isLastOffer || last.picksLeft === 1) return undefined;
        return par([set('sound_item_pick', 'play'), set('sound_item_pick', 'default')], play(`item_${item}`, 'picked'));
      },
      answered: (step, actions) => {
        const { play, set } = actions;
        if (step.moment === 'finish') {
          return [
            step.won >= 0 && [
              par(play(`multiplier_${step.won}`, 'anim'), play('hammer', 'idle')),
              play(`multiplier_${step.other}`, 'dim'),
              wait(900),
            ],
            endPopup(game, step.totalWin, actions),
          ];
        }
        if (step.isLastPickInRound) return [lastPick(step, actions), wait(300), showOffer(step.offer, step.isLastOffer, actions)];
        if (step.isOfferDeclined) return [getRoundInfoAnimations(step, actions), showPicks(step.picksLeft, actions)];
        const isRoundNew = step.smashed.length === 0 && step.restoredSelectedItems.length === 0;
        return (
          step.picksLeft > 0 && [
            isRoundNew && getRoundInfoAnimations(step, actions),
            showPicks(step.picksLeft, actions),
            set('plank', 'static'),
          ]
        );
      },
    };
  },
});
