import { act, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter, Dimensions, Platform, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { queryClient } from '@/data/query-client';

import { layOut, loadYoga, measureText, textOf, type Box, type Host } from './layout';

const IS_IOS = Platform.OS === 'ios';
/** Small phones. The Android one has three buttons below the screen. */
export const PHONE = IS_IOS ? { width: 375, height: 812 } : { width: 360, height: 780 };
const INSETS = { top: IS_IOS ? 47 : 28, right: 0, bottom: IS_IOS ? 34 : 48, left: 0 };
/** What must show of a list for somebody to see what they write. */
const MIN_SIGHT = 40;
const ICONS = /[\ue000-\uf8ff]/g;
const QUIET_ROUNDS = 3;
const ROUND_MS = 40;

type Fiber = { return?: Fiber; child?: Fiber; type: unknown; stateNode: any };

const everything = (box: Box): Box[] => [box, ...box.children.flatMap(everything)];

function hostsAround(fiber: Fiber): Host[] {
  while (fiber.return) fiber = fiber.return;
  return fiber.stateNode.containerInfo.children;
}

const layOutScreen = () => {
  const { _fiber: fiber } = screen.UNSAFE_root as unknown as { _fiber: Fiber };
  return layOut(hostsAround(fiber), INSETS.top);
};

const drawn = (host: Host): unknown[] => [
  host.props,
  ...host.children.flatMap((child) => (child.tag === 'TEXT' ? child.text : drawn(child))),
];

let last: { drawn: unknown[]; boxes: Map<Host, Box> } | undefined;

/** Lists measure each of their cells, mostly in a tree that hasn't changed in between. */
function boxOf(view: unknown) {
  let fiber: Fiber | undefined = (view as { _reactInternals: Fiber })._reactInternals;
  const hosts = hostsAround(fiber);
  const now = hosts.flatMap(drawn);
  if (now.length !== last?.drawn.length || now.some((part, at) => part !== last?.drawn[at])) {
    const boxes = layOut(hosts, INSETS.top).flatMap(everything);
    last = { drawn: now, boxes: new Map(boxes.map((box) => [box.host, box])) };
  }
  while (fiber && typeof fiber.type !== 'string') fiber = fiber.child;
  return last!.boxes.get(fiber?.stateNode);
}

export function setWindow(size: { width: number; height: number }, fontScale = 1) {
  const window = { ...size, scale: 3, fontScale };
  Dimensions.set({ window, screen: window });
}

/** Lets the tests' views measure themselves in a window of a phone's size. */
export async function startPhone() {
  await loadYoga();
  setWindow(PHONE);
  jest.mocked(useSafeAreaInsets).mockReturnValue(INSETS);
  const { measure, measureInWindow, measureLayout } = View.prototype;
  jest.mocked(measure).mockImplementation(function (this: View, report) {
    const box = boxOf(this);
    if (box) report(box.x, box.y, box.width, box.height, box.left, box.top);
  });
  jest.mocked(measureInWindow).mockImplementation(function (this: View, report) {
    const box = boxOf(this);
    if (box) report(box.left, box.top, box.width, box.height);
  });
  jest.mocked(measureLayout).mockImplementation(function (this: View, ancestor, report) {
    const [box, from] = [boxOf(this), boxOf(ancestor)];
    if (box && from) report(box.left - from.left, box.top - from.top, box.width, box.height);
  });
}

const told = new WeakMap<Host, string>();

/** Tells the views of their new places, as a phone does after each drawing. */
function tellLayouts() {
  let hasNews = false;
  for (const { host, x, y, width, height, children } of layOutScreen().flatMap(everything)) {
    const { onLayout, onContentSizeChange } = host.props;
    const content = onContentSizeChange && children[0];
    const news = [x, y, width, height, content?.width, content?.height].join();
    if (!(onLayout || content) || told.get(host) === news) continue;
    told.set(host, news);
    hasNews = true;
    onLayout?.({ nativeEvent: { layout: { x, y, width, height } }, persist() {} });
    if (content) onContentSizeChange(content.width, content.height);
  }
  return hasNews;
}

/** Waits until nothing loads and nothing moves. */
export async function settle() {
  for (let quiet = 0; quiet < QUIET_ROUNDS;) {
    await act(() => new Promise((resolve) => setTimeout(resolve, ROUND_MS)));
    let hasNews = false;
    await act(async () => void (hasNews = tellLayouts()));
    quiet = hasNews || queryClient.isFetching() ? 0 : quiet + 1;
  }
}

/** What can be seen or scrolled to: of a stack's screens only the topmost. */
function shown(box: Box): Box[] {
  const children = box.host.type === 'RNSScreenStack' ? box.children.slice(-1) : box.children;
  const visible = children.filter(
    ({ host, style }) =>
      !host.isHidden && host.props.activityState !== 0 && style.display !== 'none',
  );
  return [box, ...visible.flatMap(shown)];
}

const labelOf = ({ host }: Box): string =>
  host.props.accessibilityLabel ?? host.props['aria-label'] ?? textOf(host).replace(ICONS, '');

/** The topmost button of that name, with its place in the window. */
export function button(label: RegExp) {
  const found = layOutScreen()
    .flatMap(shown)
    .filter((box) => box.host.props.onClick && label.test(labelOf(box)));
  if (found.length === 0) throw new Error(`No button on the screen is called ${label}`);
  return found.at(-1)!;
}

export async function press(label: RegExp) {
  // A sheet's code may still load.
  const { host } = await waitFor(() => button(label), { timeout: 20_000 });
  await act(async () =>
    host.props.onClick({ nativeEvent: {}, persist() {}, stopPropagation() {} }),
  );
  await settle();
}

/** Brings up the keyboard and answers where it begins. */
export async function openKeyboard(keyboardHeight = 300) {
  const { width, height } = Dimensions.get('window');
  // Android reports it without the system's buttons below it.
  const top = height - keyboardHeight - (IS_IOS ? 0 : INSETS.bottom);
  const place = { screenX: 0, screenY: top, width, height: keyboardHeight };
  await act(async () => {
    for (const event of IS_IOS ? ['keyboardWillShow', 'keyboardDidShow'] : ['keyboardDidShow'])
      DeviceEventEmitter.emit(event, { duration: 0, easing: 'keyboard', endCoordinates: place });
  });
  await settle();
  return top;
}

/** The fields of the topmost window that are out of sight, with the lists that could scroll to them. */
export function fieldsOutside(keyboardTop: number) {
  const fields = everything(layOutScreen().at(-1)!).filter(({ host }) => host.type === 'TextInput');
  if (fields.length === 0) throw new Error('The topmost window has no field');
  return fields.flatMap((field) => {
    let seen = field;
    for (let above = field.parent; above; above = above.parent)
      if (above.host.type === 'RCTScrollView') seen = above;
    const { top, height } = seen;
    if (top >= INSETS.top && top + height <= keyboardTop && height > MIN_SIGHT) return [];
    return `${labelOf(field)} from ${Math.round(top)} to ${Math.round(top + height)}`;
  });
}

function isInside(box: Box, isHorizontal: boolean) {
  const { width, height } = Dimensions.get('window');
  for (let above = box.parent; above; above = above.parent) {
    const { type, props } = above.host;
    if (type === 'RCTScrollView' && Boolean(props.horizontal) === isHorizontal) return true;
  }
  return isHorizontal
    ? box.left > -2 && box.left + box.width < width + 2
    : box.top > -2 && box.top + box.height < height + 2;
}

/** Texts and buttons that have no room, buttons that no finger reaches, and typed text beside its placeholder. */
export function findMisplaced() {
  return layOutScreen()
    .flatMap(shown)
    .flatMap((box) => {
      const { host, width, height } = box;
      const name = `${labelOf(box).slice(0, 40)} (${[box.left, box.top, width, height].map(Math.round)})`;
      if (host.type === 'Text' && textOf(host).trim()) {
        const needed = measureText(box, width);
        if (width < 2 || height < needed.height - 4) return `no room for the text ${name}`;
        if (needed.hasBrokenWord && !host.props.numberOfLines) return `a broken word in ${name}`;
      }
      const [first] = box.parent?.children ?? [];
      // What a field lies over is its placeholder.
      if (host.type === 'TextInput' && first!.style.position === 'absolute') {
        const placeholder = everything(first!).at(-1)!;
        if (placeholder.textLeft !== box.textLeft)
          return `typed text beside its placeholder: ${name}`;
      }
      if (!host.props.onClick) return [];
      if (width < 2 || height < 2) return `no room for the button ${name}`;
      return isInside(box, true) && isInside(box, false) ? [] : `out of reach: ${name}`;
    });
}
