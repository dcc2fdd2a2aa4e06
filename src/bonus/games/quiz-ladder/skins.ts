/** One show with its stage, its popups and its machine's jackpots. */
export interface QuizLadderSkin {
  readonly bonusResourcePath: string;
  readonly bonusPopupResourcePath: string;
  readonly grandPopupResourcePath: string;
  readonly majorPopupResourcePath: string;
  readonly minorPopupResourcePath: string;
  readonly assetsTag: string;
  /** Begins the ids of the machine's personal jackpots. */
  readonly jackpotPrefix: string;
  /** The host reads the questions aloud. Both hosts say hello. */
  readonly withVoiceOvers: boolean;
}

const folder = 'QuizLadderModule';

/** What the jackpots of its machine are worth, in bets. They stand on rungs of the ladder. */
export const quizJackpots = { minor: 5, major: 25, grand: 250 } as const;

export const skins = [
  {
    bonusResourcePath: `${folder}/Game_0/scene@.object`,
    bonusPopupResourcePath: `${folder}/Game_0/bonusWin@.object`,
    grandPopupResourcePath: `${folder}/Game_0/jackpotGrand_@.object`,
    majorPopupResourcePath: `${folder}/Game_0/jackpotMajor_@.object`,
    minorPopupResourcePath: `${folder}/Game_0/jackpotMinor_@.object`,
    assetsTag: 'QuizLadder',
    jackpotPrefix: 'stagelights',
    withVoiceOvers: true,
  },
  {
    bonusResourcePath: `${folder}/Game_1/scene@.object`,
    bonusPopupResourcePath: `${folder}/Game_1/bonusWin@.object`,
    grandPopupResourcePath: `${folder}/Game_1/popups/jackpotGrand/jackpotGrand_@.object`,
    majorPopupResourcePath: `${folder}/Game_1/popups/jackpotWin/jackpotMajor_@.object`,
    minorPopupResourcePath: `${folder}/Game_1/popups/jackpotWin/jackpotMinor_@.object`,
    assetsTag: 'QuizLadder_Flicker',
    jackpotPrefix: 'flicker',
    withVoiceOvers: false,
  },
] as const satisfies readonly QuizLadderSkin[];

/** Of jackpots in the quest edition of a machine. */
const questMarker = 'gq';
const ladder = ['txt_7', 'txt_4', 'txt_1'];
const walkAway = [undefined, 'walk_away_major_jackpot', 'walk_away_minor_jackpot'];

/** Grand, major and minor, and the texts in which their live values stand. */
const panelOf = ({ jackpotPrefix }: QuizLadderSkin, texts: readonly (string | undefined)[]) => ({
  holderId: 'FeatureTopMostHolder',
  texts: Object.fromEntries(
    texts.flatMap((text, i) => (text ? [`${jackpotPrefix}${i}`, `${jackpotPrefix}${questMarker}${i}`].map((id) => [id, text]) : [])),
  ),
  disposeEventId: 'DisposeJackpotPanel',
});
export const ladderPanel = (skin: QuizLadderSkin) => panelOf(skin, ladder);
export const walkAwayPanel = (skin: QuizLadderSkin) => panelOf(skin, walkAway);
