import { featureModule } from '../../framework/feature.ts';
import { segments } from '../../runtime/server/flags.ts';

export const widgets = featureModule({ name: 'WidgetsModule', flags: [segments.WIDGETS], load: () => import('./index.ts') });
export const pinnedWidgets = featureModule({ name: 'PinnedWidgetsModule', flags: [segments.WIDGETS], load: () => import('./pinned.ts') });
