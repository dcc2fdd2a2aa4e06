import { markupGame } from '../../bonus/engine/markup-game.ts';

/** The player opens one of three doors, and then sees what lay behind the others. */
export default markupGame(`
  <game>
    <template name="Doors" source="TempleTrail/selector.object">
      <element type="item" name="item_{0}" interval="0..2" sendValue="index" />
    </template>
    <round name="doors" template="Doors" dim="0.8" start="Appear" restore="Appear" answer="Open" end="Leave" />

    <linkedState Name="Appear" Template="Doors">
      <temple><action type="ComponentTransition" elementId="selector" transition="show" /></temple>
    </linkedState>
    <linkedState Name="Open" Template="Doors">
      <prizes>
        <action type="ComponentTransition" elementId="kind_0" transition="{answer.doors.0.kind}" />
        <action type="ComponentTransition" elementId="kind_1" transition="{answer.doors.1.kind}" />
        <action type="ComponentTransition" elementId="kind_2" transition="{answer.doors.2.kind}" />
      </prizes>
      <chosen><action type="ComponentTransition" elementId="item_{selection.index}" transition="open" /></chosen>
      <others><action type="ComponentTransition" elementId="{answer.others}" transition="dim" /></others>
    </linkedState>
    <linkedState Name="Leave" Template="Doors">
      <look><action type="EmptyAction" duration="900" /></look>
      <temple><action type="ComponentTransition" elementId="selector" transition="hide" /></temple>
    </linkedState>
  </game>`);
