import {
  canRedo,
  canUndo,
  commitScene,
  createHistory,
  HISTORY_LIMIT,
  redoScene,
  resetHistory,
  undoScene,
} from './history';
import { createScene, setStraighten, type EditorScene } from './scene';

const fresh = createHistory(createScene({ width: 400, height: 300 }));
const steps = (count: number) => {
  const scenes: EditorScene[] = [fresh.scene];
  let history = fresh;
  for (let i = 1; i <= count; i += 1) {
    history = commitScene(history, setStraighten(history.scene, i));
    scenes.push(history.scene);
  }
  return { history, scenes };
};

it('walks back and forth to the very same scenes', () => {
  const { history, scenes } = steps(10);
  let walked = history;
  for (let i = 9; i >= 0; i -= 1) {
    walked = undoScene(walked);
    expect(walked.scene).toBe(scenes[i]);
  }
  expect(canUndo(walked)).toBe(false);
  for (let i = 1; i <= 10; i += 1) {
    walked = redoScene(walked);
    expect(walked.scene).toBe(scenes[i]);
  }
  expect(walked).toEqual(history);
});

it('remembers the last 24 steps', () => {
  const { history, scenes } = steps(25);
  let walked = history;
  while (canUndo(walked)) walked = undoScene(walked);
  expect(history.past).toHaveLength(HISTORY_LIMIT);
  expect(walked.scene).toBe(scenes[1]);
  expect(walked.past.length + walked.future.length).toBe(HISTORY_LIMIT);
});

it('forgets undone steps after a new one, not after none', () => {
  const undone = undoScene(steps(3).history);
  expect(commitScene(undone, undone.scene)).toBe(undone);
  const changed = commitScene(undone, { ...undone.scene });
  expect(canRedo(changed)).toBe(false);
  expect(redoScene(changed)).toBe(changed);
});

it('resets as a step, even when nothing was done', () => {
  const reset = resetHistory(fresh);
  expect(reset.scene).toEqual(fresh.scene);
  expect(undoScene(reset).scene).toBe(fresh.scene);
});
