import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { readerOf, storyMachine } from './stand-in.ts';

const reads =
  (at: string, more: object = {}) =>
  (player: Player) =>
    void Object.assign(readerOf(player), { at, ...more });

export default stories(
  { machine: storyMachine, opens() {}, sees: 'txtSpeech', isInRoom: true, closes: ['skipBtn', 'laterBtn'] },
  {
    begins: {},
    answered: { taps: ['sceneTouch'], sees: 'txtSpeech' },
    question: { taps: ['skipBtn'], sees: 'choiceTxt', closes: ['laterBtn'] },
    comic: reads('dining', { chapter: 1, flames: 12 }),
    forFlames: { given: reads('dining', { chapter: 1, flames: 12 }), taps: ['skipBtn'], sees: 'choiceTxt', closes: ['laterBtn'] },
    forGems: { given: reads('mailcar', { chapter: 1 }), taps: ['skipBtn'], sees: 'choiceTxt', closes: ['laterBtn'] },
    ending: { given: reads('kittens', { chapter: 2 }), taps: ['skipBtn', 'choiceBtn'], sees: 'okBtn', closes: ['okBtn'] },
    mission: { given: reads('dining', { chapter: 1, wins: 3, toGo: 8 }), sees: 'storyBtn', isInRoom: true, closes: [] },
  },
);
