/*
 * Answers the play request of QuestGacha with playQuestGacha, which runs the game.
 */
import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { QuestGacha } from './api.ts';
import { playQuestGacha } from './game.ts';

export default feature({ always: [answer(QuestGacha, { play: playQuestGacha })] });
