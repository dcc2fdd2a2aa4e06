import { container, full, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { card } from '../../../framework/look/theme.ts';
import { banner, house } from './theme.ts';

const item = (id: string, textId: string, theme: typeof banner) =>
  container(
    { id, size: [230, 52] },
    card(theme),
    row(
      { size: ['own', full[1]], gap: 8, fit: 0.94 },
      sprite('ui/shield', { size: [40, 40], stretch: 'fit' }),
      text('', 'label', { id: textId, fontSize: 23 }),
    ),
  );

export default [
  scene('Clans/LeaguePointsBottomBarV2/sceneClanIcon.object', item('clanPointsItem', 'clanPointsItemTxt', banner)),
  scene('Clans/LeaguePointsBottomBarV2/sceneClanPointsOutOfRangeBetItem.object', item('ClanPointsOutOfRangeBet', 'outOfRangeTxt', house)),
];
