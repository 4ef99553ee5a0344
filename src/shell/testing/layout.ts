import { constants, runInThisContext } from 'node:vm';

import { Dimensions, Platform, StyleSheet } from 'react-native';
import type { Config, Node, Yoga } from 'yoga-layout/load';

/** An element of a test's tree, as its renderer keeps it. */
export type Host = {
  tag: 'INSTANCE';
  type: string;
  props: Record<string, any>;
  children: (Host | { tag: 'TEXT'; text: string })[];
  isHidden: boolean;
};
type Style = Record<string, any>;

export type Box = {
  host: Host;
  parent?: Box;
  children: Box[];
  style: Style;
  node: Node;
  /** In the parent. */
  x: number;
  y: number;
  /** In the window. */
  left: number;
  top: number;
  width: number;
  height: number;
  /** Where its text begins, in the window. */
  textLeft: number;
};

const STACK_HEADER_HEIGHT = 56;
const EDGES = ['', 'Top', 'Right', 'Bottom', 'Left', 'Start', 'End', 'Horizontal', 'Vertical'];
const NUMBERS =
  'width height minWidth minHeight maxWidth maxHeight aspectRatio flex flexGrow flexShrink flexBasis';
/** The styles that are words, and whose words Yoga keeps under another name. */
const WORDS: Record<string, string> = {
  alignContent: 'Align',
  alignItems: 'Align',
  alignSelf: 'Align',
  display: 'Display',
  flexDirection: 'FlexDirection',
  flexWrap: 'Wrap',
  justifyContent: 'Justify',
  overflow: 'Overflow',
  position: 'PositionType',
};
/** In shares of the font size. */
const CHARACTER_WIDTHS: [characters: RegExp, width: number][] = [
  [/[\ue000-\uf8ff]/, 1], // Icons.
  [/[iljtfrI.,:;'!| ]/, 0.28],
  [/[mwMW]/, 0.85],
  [/[A-Z]/, 0.64],
  [/./, 0.55],
];

let enums: typeof import('yoga-layout/load');
let yoga: Yoga;
let config: Config;

export async function loadYoga() {
  // Only Node itself can load the package, not the tests' own loader.
  enums = await runInThisContext("import('yoga-layout/load')", {
    importModuleDynamically: constants.USE_MAIN_CONTEXT_DEFAULT_LOADER,
  });
  yoga = await enums.loadYoga();
  config = yoga.Config.create();
  config.setErrata(enums.Errata.All); // As React Native sets it.
}

const pascal = (words: string) =>
  words.replace(/(^|-)(.)/g, (_, _dash, first) => first.toUpperCase());

function applyStyle(node: Node, style: Style) {
  const set = (name: string, ...values: unknown[]) => {
    if (values.at(-1) != null) (node as any)[`set${name}`](...values);
  };
  const word = (kind: string, name: string) => (enums as any)[kind][pascal(name)];
  for (const key of NUMBERS.split(' ')) set(pascal(key), style[key]);
  for (const [key, kind] of Object.entries(WORDS)) {
    if (style[key]) set(key === 'position' ? kind : pascal(key), word(kind, style[key]));
  }
  for (const edge of EDGES) {
    const side = word('Edge', edge || 'All');
    set('Margin', side, style[`margin${edge}`]);
    set('Padding', side, style[`padding${edge}`]);
    set('Border', side, style[`border${edge}Width`]);
    set('Position', side, style[edge.toLowerCase() || 'inset']);
  }
  set('Gap', enums.Gutter.All, style.gap);
  set('Gap', enums.Gutter.Row, style.rowGap);
  set('Gap', enums.Gutter.Column, style.columnGap);
}

export const textOf = (host: Host): string =>
  host.children.map((child) => (child.tag === 'TEXT' ? child.text : textOf(child))).join('');

/** The room that a text takes, breaking between words, or within one that is wider than `width`. */
export function measureText({ host, style }: Pick<Box, 'host' | 'style'>, width: number) {
  const { props } = host;
  const text = host.type === 'Text' ? textOf(host) : props.value || props.placeholder || ' ';
  const largest = props.allowFontScaling === false ? 1 : (props.maxFontSizeMultiplier ?? Infinity);
  const scale = Math.min(Dimensions.get('window').fontScale, largest);
  const fontSize = (style.fontSize ?? 14) * scale;
  const widthOf = (part: string) =>
    [...part].reduce(
      (sum, character) => sum + CHARACTER_WIDTHS.find(([some]) => some.test(character))![1],
      0,
    ) * fontSize;

  let lines = 0;
  let widest = 0;
  let hasBrokenWord = false;
  for (const paragraph of text.split('\n')) {
    let used = 0;
    lines++;
    for (const part of paragraph.split(/(?<= )/)) {
      const needed = widthOf(part.trimEnd());
      if (used > 0 && used + needed > width + 0.5) {
        lines++;
        used = 0;
      }
      if (needed > width + 0.5) hasBrokenWord = true;
      used += widthOf(part);
      widest = Math.max(widest, Math.min(used, width));
    }
  }
  const limit = host.type === 'Text' || props.multiline ? props.numberOfLines : 1;
  const lineHeight = style.lineHeight ? style.lineHeight * scale : fontSize * 1.3;
  return { width: widest, height: Math.min(lines, limit || lines) * lineHeight, hasBrokenWord };
}

/** What the platform, rather than a style, decides about an element. */
function styleOf(
  { type, props, children }: Host,
  parent: Host | undefined,
  topInset: number,
): Style {
  const animated = props.jestAnimatedStyle?.value;
  const own = { ...StyleSheet.flatten(props.style), ...(typeof animated === 'object' && animated) };
  const fill = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 };
  if (parent?.type === 'RCTScrollView') {
    const { horizontal, contentContainerStyle } = parent.props;
    return {
      flexDirection: horizontal ? 'row' : 'column',
      ...StyleSheet.flatten(contentContainerStyle),
    };
  }
  switch (type) {
    case 'RCTScrollView':
      return {
        flexGrow: 1,
        flexShrink: 1,
        flexDirection: props.horizontal ? 'row' : 'column',
        ...own,
        overflow: 'scroll',
      };
    case 'RNSScreen':
    case 'RNSModalScreen': {
      const header = children.find(
        (child): child is Host => 'type' in child && child.type === 'RNSScreenStackHeaderConfig',
      );
      const hasHeader = header && !header.props.hidden;
      return { ...own, ...fill, paddingTop: hasHeader ? topInset + STACK_HEADER_HEIGHT : 0 };
    }
    case 'RNSScreenContentWrapper':
      return { flex: 1 };
    case 'RNSScreenStackHeaderConfig':
      if (props.hidden) return { display: 'none' };
      return {
        ...fill,
        top: topInset,
        bottom: undefined,
        height: STACK_HEADER_HEIGHT,
        flexDirection: 'row',
        justifyContent: 'space-between',
        alignItems: 'center',
        paddingHorizontal: 16,
      };
    case 'TextInput':
      // Android's theme pads the sides for which there is no style.
      return Platform.OS === 'ios' ? own : { paddingHorizontal: own.padding ?? 4, ...own };
    default:
      return own;
  }
}

const isWindow = ({ type }: Host) => type === 'Modal' || type === 'RNSFullWindowOverlay';

/** Lays out the tree as a phone does: the screens, then the windows above them, the topmost last. */
export function layOut(tops: Host[], topInset: number): Box[] {
  const { width, height } = Dimensions.get('window');
  const windows: Box[] = [];

  function build(host: Host, parent?: Box): Box {
    const style =
      isWindow(host) || !parent ? { width, height } : styleOf(host, parent.host, topInset);
    const node = yoga.Node.create(config);
    applyStyle(node, style);
    // Its place follows once all of the tree is known.
    const box = { host, style, node, children: [] as Box[] } as Box;
    if (isWindow(host)) windows.push(box);
    else box.parent = parent;
    if (host.type === 'Text' || host.type === 'TextInput') {
      node.setMeasureFunc((available, widthMode, height, heightMode) => {
        const { Undefined } = enums.MeasureMode;
        const needed = measureText(box, widthMode === Undefined ? Infinity : available);
        return heightMode === Undefined || needed.height < height ? needed : { ...needed, height };
      });
      return box;
    }
    // A list's control for pulling comes before its content.
    const hosts = host.children.filter((child) => child.tag === 'INSTANCE');
    for (const child of host.type === 'RCTScrollView' ? hosts.slice(-1) : hosts) {
      const built = build(child, box);
      if (isWindow(child)) continue;
      node.insertChild(built.node, box.children.length);
      box.children.push(built);
    }
    return box;
  }

  function place(box: Box, left: number, top: number) {
    const { left: x, top: y, width, height } = box.node.getComputedLayout();
    const textLeft = left + x + box.node.getComputedPadding(enums.Edge.Left);
    Object.assign(box, { x, y, width, height, left: left + x, top: top + y, textLeft });
    for (const child of box.children) place(child, box.left, box.top);
  }

  const top = { tag: 'INSTANCE', type: 'Screens', props: {}, children: tops } as const;
  const roots = [build({ ...top, isHidden: false }), ...windows];
  for (const root of roots) {
    root.node.calculateLayout(width, height);
    place(root, 0, 0);
    root.node.freeRecursive();
  }
  return roots;
}
