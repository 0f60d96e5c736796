import Phaser from "phaser";

const NAME = "PlainPictures";

/**
 * A simpler shader for pictures without tint. Phaser's own shader can tint pictures and use several textures at once.
 * Without a graphics card, these extras take longer than drawing the pictures themselves, most of all for the map,
 * which fills the screen.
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
 * Compiles the shaders that every frame needs. Phaser would compile each one when it is first used, and then wait
 * until the graphics card has processed all of the map's pictures.
 */
export function compileShaders({ renderNodes }: Phaser.Renderer.WebGL.WebGLRenderer): void {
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
