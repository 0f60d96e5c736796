import Phaser from "phaser";

const NAME = "PlainPictures";

/**
 * Draws pictures as they are. The engine's own way can also colour them and take several textures at once, which
 * costs a machine without a graphics card more than the pictures themselves, and the map fills the screen.
 */
class PlainPictures extends Phaser.Renderer.WebGL.RenderNodes.BatchHandlerQuad {
  constructor(manager: Phaser.Renderer.WebGL.RenderNodes.RenderNodeManager) {
    super(manager, {
      name: NAME,
      shaderName: NAME,
    } as Phaser.Types.Renderer.WebGL.RenderNodes.BatchHandlerConfig);
    this.programManager.replaceAddition("Tint", {
      name: "OnlyOpacity",
      additions: { fragmentProcess: "fragColor *= outTint.a;" },
      tags: ["TINT"],
    });
  }

  override updateTextureCount(): void {
    super.updateTextureCount(1);
  }
}

/**
 * Makes the programs that every frame needs. The engine would make each when it first draws with it, and wait until the
 * graphics card is through with all pictures of the map.
 */
export function makePrograms({ renderNodes }: Phaser.Renderer.WebGL.WebGLRenderer): void {
  renderNodes.addNodeConstructor(NAME, PlainPictures);
  for (const name of [NAME, "BatchHandlerQuad", "BatchHandlerTriFlat"]) {
    const handler = renderNodes.getNode(name) as Phaser.Renderer.WebGL.RenderNodes.BatchHandler;
    handler.programManager.getCurrentProgramSuite();
  }
}

export function drawPlainly(
  object: Phaser.GameObjects.GameObject & Phaser.GameObjects.Components.RenderNodes,
): void {
  const { renderer } = object.scene.sys;
  if (!("renderNodes" in renderer)) return;
  object.setRenderNodeRole("BatchHandler", NAME);
}
