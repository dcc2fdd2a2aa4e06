/** What the last frame that was drawn has asked of the graphics card. */
export class FrameStatistic {
  drawCallsCount = 0;
  verticesCount = 0;

  drawCall(vertices: number): void {
    this.drawCallsCount++;
    this.verticesCount += vertices;
  }

  reset(): void {
    this.drawCallsCount = this.verticesCount = 0;
  }
}
