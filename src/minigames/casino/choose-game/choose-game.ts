import type { MiniGameParams } from '../../../bonus/mini-games/api.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, button, label, sceneView, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { play } from '../../../runtime/steps.ts';
import { commas, words } from '../../../runtime/words.ts';
import {
  chipsReward,
  type ChipsRewardStart,
  offersOneClickGame,
  type OneClickRequest,
  type ReadyResourceHandler,
} from '../../one-click/api.ts';
import { chooseGameType } from './type.ts';

const path = 'Casino/ChooseGame/scene@.object';
const parts = {
  game: states('chooseGame', 'show', 'chosen_1', 'chosen_2', 'chosen_3', 'hide'),
  text: label('chooseTxt'),
  chips: label('chooseChipsTxt'),
  choice_1: button('choice_1'),
  choice_2: button('choice_2'),
  choice_3: button('choice_3'),
};
const ChooseGame = sceneView(path, parts);

/** The player takes their chips to one of the tables. Nothing is lost by a choice without an answer: it is offered again. */
async function choose(host: Host, view: View<typeof parts>, start: ChipsRewardStart, request: OneClickRequest): Promise<boolean> {
  const { choice_1, choice_2, choice_3 } = view;
  view.text.text = words(host, start.textId > 0 ? `casino_choose_${start.textId}` : 'casino_choose_1');
  view.chips.text = words(host, 'casino_choose_chips', start.chipsAmount, commas(Math.round(start.averageBet)));
  await host.animate(play(view.game, 'show'));
  const [chosen] = await host.choice({ 1: choice_1.tapped, 2: choice_2.tapped, 3: choice_3.tapped });
  const answer = await request.miniGameActionRequest(Number(chosen));
  if (!answer) return false;
  const { wedgeId } = chipsReward().buildClickDto(answer.wedge, start);
  await host.animate(play<string>(view.game, `chosen_${wedgeId}`), play(view.game, 'hide'));
  return true;
}

interface Choice {
  readonly start: ChipsRewardStart;
  readonly request: OneClickRequest;
}
const ChoosePopup = popup(
  path,
  parts,
  async (view, { start, request }: Choice, host) => ((await choose(host, view, start, request)) ? ('CHOSEN' as const) : ('LEFT' as const)),
  { showing: { scale: false } },
);

async function playChoice(host: Host, _: MiniGameParams, request: OneClickRequest, lent?: ReadyResourceHandler): Promise<boolean> {
  const preview = await host.wait(request.startMiniGameRequest());
  if (!preview) return false;
  const start = chipsReward().buildStartDto(preview);
  const into = lent?.resource.find(lent.holderId);
  if (into) return choose(host, await build(host, ChooseGame, into), start, request);
  const answer = await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => me.show(ChoosePopup, { start, request }));
  return answer === 'CHOSEN';
}

/** At an open table the dealer asks. Where none is open, the question stands alone. */
export const chooseGame = offersOneClickGame({ type: chooseGameType, play: playChoice });
