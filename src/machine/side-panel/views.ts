import { button, holder, picture, sceneView, states } from '../../framework/views/view.ts';

export const PanelView = sceneView('MachineSidePanel/scenePanel@.object', {
  panel: states('mspPanel', 'betBooster_Show', 'betBooster_Hide'),
  tabs: holder('tabs'),
  info: button('mspInfoBtn'),
  content: holder('contentHolder'),
  notifications: holder('contentNotifications'),
  mainContainer: holder('mainContainer'),
});

export const TabView = sceneView('MachineSidePanel/sceneTab.object', {
  tab: holder('tab'),
  tabPagesButton: { ...states('tabPagesButton', 'active', 'inactive'), kind: 'button' },
  icon: picture('tabIcon', 'fit'),
  badge: holder('tabBadge'),
});
