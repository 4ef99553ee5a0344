import { rotatePoint, type Point } from '../scene/geometry';
import {
  addLayer,
  createScene,
  setStraighten,
  type StickerLayer,
  type TagLayer,
  type TextLayer,
} from '../scene/scene';
import { paintView } from '../scene/stage-mapping';
import { fromPicturePoint, toPicturePoint } from '../scene/straighten';
import { estimateTagText, tagAnchorPoint } from '../scene/tags';
import { rotateScene } from '../scene/turning';
import { applyTextStyle, beginComposing, composeText } from './composing';
import {
  beginTransform,
  continueDrag,
  continueTransform,
  endDrag,
  endTransform,
  startMove,
  startPaint,
  turnWheel,
} from './layer-gestures';
import { newSticker, newStroke, newText } from './new-layers';
import {
  cancelTool,
  chooseTool,
  commit,
  confirmTool,
  deleteSelected,
  endComposing,
  mayUndo,
  openStage,
  redo,
  undo,
  type StageState,
} from './stage-state';
import { closeSheet, openTagRetype, openTagSheet, sheetChanged, submitText } from './text-sheet';

const photo = { width: 400, height: 300 };
const opened = openStage(createScene(photo), null);
const view = paintView(opened.history.scene, photo);
const look = { color: '#FFFFFF', style: 'plain', pill: false, opacity: 1 } as const;

const sticker: StickerLayer = {
  kind: 'sticker',
  id: 'sticker-a',
  sticker: 'badge:ring',
  x: 100,
  y: 100,
  size: 40,
  rotation: 0,
};
const tag: TagLayer = {
  kind: 'tag',
  id: 'tag-a',
  text: '',
  x: 100,
  y: 100,
  size: 20,
  rotation: 0,
};
const withSticker = (): StageState => ({
  ...commit(opened, addLayer(opened.history.scene, sticker)),
  selectedId: sticker.id,
});

const begin = (state: StageState) =>
  beginComposing(state, () => newText(state.history.scene, look));
const write = (state: StageState, text: string) => composeText(begin(state), text);
const texts = ({ history }: StageState) =>
  history.scene.layers.map((layer) => ('text' in layer ? layer.text : layer.kind));
const stroke = (points: readonly number[]) =>
  newStroke(opened.history.scene, { effect: 'ink', color: '#FFFFFF' }, points);

describe('typing', () => {
  it('becomes one step, with the styles chosen meanwhile', () => {
    const typed = applyTextStyle(write(opened, 'Hola '), { color: '#FFD400' });
    const done = endComposing(typed);
    expect(done.history.scene.layers[0]).toMatchObject({ text: 'Hola ', color: '#FFD400' });
    expect(done.history.past).toEqual([opened.history.scene]);
  });

  it('leaves nothing behind when nothing was typed', () => {
    const left = endComposing(write(opened, '  '));
    expect(left.history).toEqual(opened.history);
    expect(left.selectedId).toBeNull();
  });

  it('gives an emptied text back what it said', () => {
    const done = endComposing(write(opened, 'Hola'));
    expect(texts(endComposing(write(done, '')))).toEqual(['Hola']);
  });

  it('is a step of its own when undone in the middle', () => {
    const typing = write(withSticker(), 'Hola');
    expect(mayUndo(write(opened, 'Hola'))).toBe(true);
    const undone = undo(typing);
    expect(texts(undone)).toEqual(['sticker']);
    expect(undone.composing).toBeNull();
    expect(texts(redo(undone))).toEqual(['sticker', 'Hola']);
  });

  it('leaves no empty text in the hand of whoever was holding it', () => {
    const typing = begin(opened);
    const held = startMove(typing, typing.history.scene.layers[0] as TextLayer, { x: 0, y: 0 });
    expect(texts(endDrag(endComposing(held), stroke, 1))).toEqual([]);
  });

  it('is restyled in one step for each change, and in none for a repetition', () => {
    const done = endComposing(write(opened, 'Hola'));
    const faded = applyTextStyle(done, { opacity: 0.5 });
    expect(faded.history.past).toHaveLength(2);
    expect(applyTextStyle(faded, { opacity: 0.5 })).toBe(faded);
  });

  it('survives a drag of the text meanwhile, in the same step', () => {
    const typing = write(opened, 'Hola');
    const layer = typing.history.scene.layers[0] as TextLayer;
    const grabbed = startMove(typing, layer, { x: 0, y: 0 });
    const moved = continueDrag(grabbed, { x: 50, y: 0 }, view, estimateTagText);
    const done = endComposing(composeText(endDrag(moved, stroke, 1), 'Hola!'));
    expect(done.history.scene.layers[0]).toMatchObject({ text: 'Hola!', x: layer.x + 50 });
    expect(done.history.past).toHaveLength(1);
  });
});

describe('moving and painting', () => {
  const dragTo = (x: number) =>
    endDrag(
      continueDrag(
        startMove(withSticker(), sticker, { x: 90, y: 90 }),
        { x, y: 90 },
        view,
        estimateTagText,
      ),
      stroke,
      view.scale,
    );

  it('takes a layer along as one step', () => {
    const moved = dragTo(120);
    expect(moved.history.scene.layers[0]).toMatchObject({ x: 130, y: 100 });
    expect(undo(moved).history.scene.layers[0]).toBe(sticker);
  });

  it('puts a layer back that hardly moved', () => {
    const before = withSticker();
    const after = dragTo(93);
    expect(after.history.scene.layers[0]).toBe(sticker);
    expect(after.history.past).toHaveLength(before.history.past.length);
    expect(after.selectedId).toBe(sticker.id);
  });

  it('leaves a dot for a tap', () => {
    const dot = endDrag(startPaint(opened, { x: 5, y: 6 }), stroke, 1);
    expect(dot.history.scene.layers[0]).toMatchObject({ kind: 'stroke', points: [5, 6] });
  });
});

describe('two fingers', () => {
  const turn = (state: StageState) => continueTransform(state, { radians: 1 });

  it.each([
    ['a turn without a pinch', (s: StageState) => endTransform(turn(beginTransform(s)))],
    [
      'a pinch that ends before the turn',
      (s: StageState) => endTransform(turn(endTransform(beginTransform(beginTransform(s))))),
    ],
  ])('%s is one step, and the next one starts from there', (_, gesture) => {
    const turned = gesture(withSticker());
    expect(turned.transform).toBeNull();
    expect(turned.history.past).toHaveLength(2);
    const later = commit(turned, addLayer(turned.history.scene, tag));
    const again = continueTransform(beginTransform(later), { scale: 2 });
    expect(again.history.scene.layers).toHaveLength(2);
    expect(again.history.scene.layers[0]).toMatchObject({ size: 80, rotation: 1 });
  });

  it('never makes a layer too small, and leaves tags alone', () => {
    const tiny = continueTransform(beginTransform(withSticker()), { scale: 0.01 });
    expect(tiny.history.scene.layers[0]).toMatchObject({ size: 8 });
    const tagged = { ...commit(opened, addLayer(opened.history.scene, tag)), selectedId: tag.id };
    expect(beginTransform(tagged)).toBe(tagged);
  });
});

it('notches of the wheel are one step, until something else is done', () => {
  const grown = turnWheel(turnWheel(withSticker(), 2, 0), 1, 1);
  expect(grown.history.scene.layers[0]).toMatchObject({ size: 80, rotation: 1 });
  expect(undo(grown).history.scene.layers[0]).toBe(sticker);
  const later = turnWheel(commit(grown, addLayer(grown.history.scene, tag)), 1e6, 0);
  expect(later.history.scene.layers[0]).toMatchObject({ size: 800 });
  expect(texts(undo(later))).toHaveLength(2);
});

describe('tools', () => {
  it('cancelling drops every step since the tool was chosen, and brings back what could be redone', () => {
    const undone = undo(withSticker());
    const inTool = endDrag(startPaint(chooseTool(undone, 'brush'), { x: 1, y: 1 }), stroke, 1);
    const cancelled = cancelTool(inTool);
    expect(cancelled.history).toBe(undone.history);
    expect(cancelled.tool).toBeNull();
  });

  it('confirming keeps the steps and takes the crop', () => {
    const crop = { originX: 1, originY: 2, width: 30, height: 40 };
    const confirmed = confirmTool(chooseTool(withSticker(), 'crop'), crop);
    expect(confirmed.history.scene.crop).toBe(crop);
    expect(undo(confirmed).history.scene.crop).toBeNull();
    expect(confirmTool(openStage(createScene(photo), 'crop'), null).tool).toBe('crop');
  });

  it('deletes a text in the middle of its typing without losing the words', () => {
    const deleted = deleteSelected(write(opened, 'Hola'));
    expect(texts(deleted)).toEqual([]);
    expect(texts(undo(deleted))).toEqual(['Hola']);
  });
});

describe('tags', () => {
  const typed = (text: string, x: number) =>
    sheetChanged(openTagSheet(opened, tag, { x, y: 100 }, estimateTagText), text, estimateTagText);

  it('grow to the side that has room, as one step', () => {
    const done = submitText(typed('A long label', 390), 'A long label');
    expect(done.history.scene.layers[0]).toMatchObject({ text: 'A long label', side: 'left' });
    expect(done.history.past).toHaveLength(1);
    expect(done.selectedId).toBeNull();
  });

  it('vanish when cancelled while new, and keep their text when retyped', () => {
    expect(closeSheet(typed('Lamp', 50)).history).toEqual(opened.history);
    const done = submitText(typed('Lamp', 50), 'Lamp');
    const layer = done.history.scene.layers[0] as TagLayer;
    const retyped = openTagRetype(done, layer, estimateTagText);
    const cancelled = closeSheet(sheetChanged(retyped, 'Other', estimateTagText));
    expect(cancelled.history.scene.layers[0]).toBe(layer);
    expect(cancelled.selectedId).toBe(layer.id);
  });
});

/** On a photo that was straightened by 30 degrees. */
const UPRIGHT = expect.closeTo((11 / 6) * Math.PI);

it('new layers land upright in the middle of what is seen, also of a straightened photo', () => {
  const crop = { originX: 300, originY: 200, width: 80, height: 80 };
  const level = newSticker({ ...createScene(photo), crop }, 'badge:ring');
  expect(level).toMatchObject({ x: 340, y: 240, rotation: 0 });
  const leaning = { ...setStraighten(createScene(photo), 30), crop };
  for (const placed of [newSticker(leaning, 'badge:ring'), newText(leaning, look)]) {
    expect(placed.rotation).toEqual(UPRIGHT);
    expect(toPicturePoint(leaning, placed)).toEqual({
      x: expect.closeTo(340),
      y: expect.closeTo(240),
    });
  }
});

it('a tag on a straightened, cropped photo is upright on its point, with its plate away from the edge', () => {
  const crop = { originX: 0, originY: 0, width: 150, height: 100 };
  const scene = { ...setStraighten(createScene(photo), 30), crop };
  const point = fromPicturePoint(scene, { x: 140, y: 50 });
  const { history } = openTagSheet(openStage(scene, null), tag, point, estimateTagText);
  const placed = history.scene.layers[0] as TagLayer;
  expect(placed).toMatchObject({ side: 'left', rotation: UPRIGHT });
  const isOn = ({ x, y }: Point) => ({ x: expect.closeTo(x), y: expect.closeTo(y) });
  expect(tagAnchorPoint(placed, estimateTagText)).toEqual(isOn(point));

  const turned = rotateScene(history.scene, 1).layers[0] as TagLayer;
  expect(turned.rotation).toEqual(UPRIGHT);
  expect(tagAnchorPoint(turned, estimateTagText)).toEqual(isOn(rotatePoint(point, photo, 1)));
});
