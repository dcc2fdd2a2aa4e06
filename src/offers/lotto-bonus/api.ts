import { outlet } from '../../framework/screen/outlets.ts';

/** The lobby starts the draws by `LottoBonus` of its bottom bar. */

/** Beside the shuffle button, the club tells what its members get. */
export const LottoClubOutlet = outlet('lottoClub');
