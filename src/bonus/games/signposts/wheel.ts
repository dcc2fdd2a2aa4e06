import { short } from '../../../runtime/words.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import { oneSpin } from '../wheels/one-spin.ts';

/** Signposts point the way to a prize. */
export default oneSpin({
  assets: 'BonusSignposts',
  scene: 'BonusSignposts/sceneWheel@.object',
  button: 'btn_start',
  buttonStates: ['up', 'dis'],
  sectors: 8,
  createSectorInfo: ({ combinationId: sectorId, rewards: [reward] }) => ({ sectorId, value: reward?.value ?? 0 }),
  sectorOf: (sectors, itemId) => sectors.find(({ sectorId }) => sectorId === itemId),
  label: ({ value }) => short(value),
  rotation: { turns: 5, ms: 5600 },
  end: ({ value }, _, actions, game) => endPopup(game, value, actions),
});
