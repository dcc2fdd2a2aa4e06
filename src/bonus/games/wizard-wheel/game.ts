import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import { commas } from '../../../runtime/words.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { miniGame } from '../../machine-kit/bonus-game.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import { choiceOf } from '../../machine-kit/waiters.ts';
import { type Card, CardDeckHelper } from './cards.ts';
import { type Homework, readHomework, written } from './model.ts';
import { modifySector, sectorsOf } from './sector-modification.ts';

const [assets, cardCount] = ['BonusHomework', 6];

export default miniGame({
  scenes: [`${assets}/scene@.object`],
  needs: ['item_[0..5]', 'wheel', 'btn_spin'],
  plays(game) {
    const deck = new CardDeckHelper(new Random());
    /** As the player sees them now. */
    let shown: Homework;

    const turnTo = (sector: number, { rotate }: Actions, ms: number, turns: number) =>
      rotate('wheel', { pointer: 'pointer', sectors: shown.sectors.length, to: sector, ms, turns, tick: `${assets}/tick` });
    const face = (card: Card, state: string, { set, play }: Actions) => [
      set(`face_${card.id}`, card.cardValue),
      play(`item_${card.id}`, state),
    ];
    const board = ({ sectors, picksLeft, seed, simpleValues }: Homework, { text, set }: Actions) => [
      sectors.map((sector, i) => [
        text(`wheel_txt_${i}`, written(sector)),
        set(`sector_${i}`, sector.kind === 'EMPTY' ? 'empty' : 'default'),
      ]),
      text('txt_picks', picksLeft),
      text('txt_total', commas(seed * simpleValues.winMultiplier)),
    ];
    const ready = ({ gameRound, cards }: Homework, { touchable, set }: Actions): Step<Host> => [
      set('phase', gameRound === 0 ? 'cards' : 'spins'),
      gameRound === 0
        ? range(cardCount).map((id) => touchable(`item_${id}`, !cards.some((card) => card.id === id)))
        : [touchable('btn_spin'), set('btn_spin', 'up')],
    ];
    const cardsOf = ({ cards }: Homework): Card[] => cards.map((card) => ({ ...card, selected: true }));

    return {
      waitForUserInput: (me, resources) => choiceOf(me, resources, { items: shown.gameRound === 0 ? 'item_[0..5]' : 'btn_spin' }),
      buildStartDto(preview) {
        shown = readHomework(preview.info);
        return { state: shown.gameRound > 0 || shown.cards.length > 0 ? 'RESTORE' : 'START', ...shown };
      },
      buildClickDto: ({ info, gameOver }) => ({ state: gameOver ? 'FINISH' : 'CLICK', ...readHomework(info) }),
      /** All cards are seen, change places, and lie on their faces. */
      buildStartAnimation: (start, actions) => [
        board(start, actions),
        actions.set('phase', 'cards'),
        actions.sound('sound_bg'),
        actions.play('game', 'show'),
        par(...deck.shuffleCards(start.deck.map((card) => ({ ...card, selected: false }))).map((card) => face(card, 'preview', actions))),
        actions.play('cards', 'shuffle'),
        ready(start, actions),
      ],
      buildRestoreAnimation: (start, actions) => [
        board(start, actions),
        actions.sound('sound_bg'),
        par(...deck.getOpenedCards(cardsOf(start), start.picksLeft).map((card) => face(card, 'open', actions))),
        ready(start, actions),
      ],
      buildClickAnimation: (_, { touchable, set }) => [
        range(cardCount).map((id) => touchable(`item_${id}`, false)),
        touchable('btn_spin', false),
        shown.gameRound > 0 && set('btn_spin', 'dis'),
      ],
      buildClickResponseAnimation(click, actions) {
        const { state, seed, simpleValues, picksLeft, stopped, changes } = click;
        const before = shown;
        const opened = cardsOf(click).filter(({ id }) => !before.cards.some((card) => card.id === id));
        const total = seed * simpleValues.winMultiplier;
        const wasSpin = stopped >= 0;
        return [
          opened.slice(0, 1).map((card) => [face(card, 'open', actions), wait(350)]),
          changes.map(({ modification, animationIndex }) =>
            modifySector(
              {
                modification,
                animationIndex,
                initialText: written(before.sectors[animationIndex]!),
                text: written(click.sectors[animationIndex]!),
              },
              sectorsOf(actions, (sector) => turnTo(sector, actions, 1500, 0)),
              actions,
            ),
          ),
          wasSpin && [
            actions.set('beam', 'default'),
            turnTo(stopped, actions, 4200, 4),
            actions.play('beam', 'win'),
            actions.count('txt_total', before.seed * before.simpleValues.winMultiplier, total, 600),
          ],
          () => void (shown = click),
          board(click, actions),
          actions.text('txt_picks', picksLeft),
          before.gameRound === 0 && click.gameRound > 0 && [par(...opened.slice(1).map((card) => face(card, 'left', actions))), wait(700)],
          state === 'CLICK' ? ready(click, actions) : endPopup(game, total, actions),
        ];
      },
    };
  },
});
