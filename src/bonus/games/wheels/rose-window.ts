import { short } from '../../../runtime/words.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import { oneSpin } from './one-spin.ts';

/** After the last mission of machine 502 the window of the belfry turns for the great prize. */
export default oneSpin({
  assets: 'BonusBelfry',
  scene: 'BonusBelfry/sceneFinal@.object',
  button: 'btn_start',
  buttonStates: ['up', 'dis'],
  sectors: 10,
  createSectorInfo: ({ combinationId: sectorId, rewards: [reward] }) => ({ sectorId, value: reward?.value ?? 0 }),
  sectorOf: (sectors, itemId) => sectors.find(({ sectorId }) => sectorId === itemId),
  label: ({ value }) => short(value),
  rotation: { turns: 6, ms: 7000 },
  end: ({ value }, _, actions, game) => endPopup(game, value, actions),
});
