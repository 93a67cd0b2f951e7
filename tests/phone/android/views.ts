// The views that React Native's renderer asks Android for: kept as a tree, laid out as plain boxes.
import type { Host } from './host.ts';

/**
 * A node of the renderer's tree. Clones keep the tag and the instance, so the tag identifies a
 * view across its versions while the object does not.
 */
export interface View {
  tag: number;
  type: string;
  props: Record<string, unknown>;
  /** The renderer's own name for the view, which it wants back with each event. */
  instance: unknown;
  children: View[];
}

/**
 * Null means no props for a new view, and no change for a cloned one.
 */
type Props = View['props'] | null;
type Measured = (...box: number[]) => void;

export const WINDOW = { width: 390, height: 780 };
export const INSETS = { top: 24, bottom: 24, left: 0, right: 0 };
const ROW_HEIGHT = 60;

/**
 * The text views that may hold raw text. RCTRawText itself doesn't match, and neither does a
 * missing parent, so raw text directly at the root is a fault as well.
 */
const isText = (view?: View) => /^RCT(Virtual|Selectable)?Text$/.test(view?.type ?? '');

export function playViews(host: Host) {
  let screen: View[] = [];
  // Does nothing until the renderer registers its handler, so an early event is lost without an
  // error.
  let handle: (instance: unknown, event: string, payload: object) => void = () => {};
  // Tags of the views that have been told their layout. Without it each new commit would send the
  // events again, and an onLayout that sets state could go round forever.
  const laidOut = new Set<number>();

  // There is no real layout: every box starts at 0, 0 and has the full width. A type that contains
  // one of these words, such as RNSScreen, is 390 by 780, anything else 390 by 60.
  const boxOf = ({ type }: View) => [
    0,
    0,
    WINDOW.width,
    /ScrollView|RootView|Screen|SafeArea/.test(type) ? WINDOW.height : ROW_HEIGHT,
  ];

  // What the app's handler throws becomes a fault here, so the caller, a timer or a test, goes on.
  function emit(view: View, event: string, payload: object = {}) {
    try {
      handle(view.instance, event, { target: view.tag, ...payload });
    } catch (error) {
      host.fault(event, error);
    }
  }

  /** What Android tells about a view once it is drawn. */
  function tellLayout(view: View) {
    const [x, y, width, height] = boxOf(view);
    if (view.props.onLayout) emit(view, 'topLayout', { layout: { x, y, width, height } });
    if (view.type === 'RNCSafeAreaProvider') {
      emit(view, 'topInsetsChange', { insets: INSETS, frame: { x: 0, y: 0, ...WINDOW } });
    }
    // No picture is loaded. The app hears of success with the same size for each image.
    if (view.type === 'ViewManagerAdapter_ExpoImage') {
      const source = { url: '', width: 640, height: 480, mediaType: 'image/jpeg' };
      emit(view, 'topLoad', { cacheType: 'none', source });
    }
  }

  function draw(view: View, parent?: View) {
    // Android closes the app for this.
    if (view.type === 'RCTRawText' && !isText(parent)) {
      host.fault('text outside <Text>', JSON.stringify(view.props.text));
    }
    if (!laidOut.has(view.tag)) {
      laidOut.add(view.tag);
      // The timer lets completeRoot return first, so that the events don't reach the renderer in
      // the middle of its commit. They use the view as it was first drawn.
      host.setTimeout(() => tellLayout(view));
    }
    for (const child of view.children) draw(child, view);
  }

  // The renderer never changes a view on the screen but clones it. The new array matters:
  // appendChild on a clone would otherwise also alter the children of the version on show.
  const copy = (view: View, props: Props, children: View[]): View => ({
    ...view,
    props: props ? { ...view.props, ...props } : view.props,
    children: [...children],
  });
  // Six numbers: the box, then its place on the page, so 0, 0, 390, 60, 0, 0 for a plain row.
  const measure = (view: View, done: Measured) => done(...boxOf(view), 0, 0);
  const measureInWindow = (view: View, done: Measured) => done(...boxOf(view));
  const measureLayout = (view: View, _to: View, _failed: () => void, done: Measured) =>
    done(...boxOf(view));

  const uiManager = {
    createNode: (
      tag: number,
      type: string,
      _root: number,
      props: Props,
      instance: unknown,
    ): View => ({
      tag,
      type,
      props: props ?? {},
      instance,
      children: [],
    }),
    cloneNode: (view: View) => copy(view, null, view.children),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, null, children),
    cloneNodeWithNewProps: (view: View, props: Props) => copy(view, props, view.children),
    // Takes both forms of the call: children then props, or props alone. In the second form the
    // clone starts empty, and the renderer appends the children afterwards.
    cloneNodeWithNewChildrenAndProps: (view: View, first: View[] | Props, second?: Props) =>
      Array.isArray(first) ? copy(view, second ?? null, first) : copy(view, first, []),
    createChildSet: (): View[] => [],
    appendChild(parent: View, child: View) {
      parent.children.push(child);
      return parent;
    },
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    // Each commit replaces the whole set of top views. Drawing walks through all of it, but views
    // that are already known only have their text checked.
    completeRoot(_root: number, children: View[]) {
      screen = children;
      for (const view of children) draw(view);
    },
    registerEventHandler(handler: typeof handle) {
      handle = handler;
    },
    measure,
    measureInWindow,
    measureLayout,
    getBoundingClientRect: boxOf,
    configureNextLayoutAnimation() {},
    sendAccessibilityEvent() {},
    findShadowNodeByTag_DEPRECATED: () => null,
    findNodeAtPoint() {},
    compareDocumentPosition: () => 0,
    setNativeProps() {},
    dispatchCommand() {},
    setIsJSResponder() {},
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268_435_456,
    unstable_getCurrentEventPriority: () => 32,
  };
  const dom = {
    compareDocumentPosition: () => 0,
    getChildNodes: () => [],
    getParentNode: () => null,
    isConnected: () => true,
    getBoundingClientRect: boxOf,
    // Leaves the width and the height, [390, 60] for a plain row.
    getInnerSize: (view: View) => boxOf(view).slice(2),
    getScrollPosition: () => [0, 0],
    getScrollSize: (view: View) => boxOf(view).slice(2),
    getBorderWidth: () => [0, 0, 0, 0],
    getOffset: () => [null, 0, 0],
    linkRootNode: () => null,
    measure,
    measureInWindow,
    measureLayout,
    setNativeProps() {},
  };
  // `screen` is a function because completeRoot puts a new array in the variable, and a copied
  // value would remain the empty first one.
  return { uiManager, dom, emit, screen: () => screen };
}
