import { useIsFocused, useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { warnBeforeUnload } from '../warn-before-unload';
import { historyIndex, popGate } from './pop-gate';

const IS_WEB = process.env.EXPO_OS === 'web';

/** Answers whether the screen may be left, or what must succeed first. Meanwhile it can be asked again. */
type Ask = () => Promise<boolean | (() => Promise<boolean>)>;

/** Decides about leaving: one question at a time, and none once leaving is allowed. */
export function createExitPermit() {
  let isAllowed = false;
  let isAsking = false;

  return {
    isAllowed: () => isAllowed,
    allow() {
      isAllowed = true;
    },
    async request(ask: Ask) {
      if (isAllowed) return true;
      if (isAsking) return false;
      isAsking = true;
      try {
        const answer = await ask().finally(() => (isAsking = false));
        if (typeof answer === 'function' ? await answer() : answer) isAllowed = true;
      } catch {
        // A question that failed is no permission; the next attempt asks again.
      }
      return isAllowed;
    },
  };
}

/**
 * Holds the screen while `active`: whoever wants to leave it is asked first. `allowExit` lets the
 * next removal pass without a question, for a screen that leaves by itself after saving.
 */
export function useExitGuard(active: boolean, ask: Ask) {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const [permit] = useState(createExitPermit);
  const isShown = useRef(false);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  usePreventRemove(active, async ({ data }) => {
    // Without waiting, so that the removal keeps its place before whatever is opened next.
    const mayLeave = permit.isAllowed() || (await permit.request(ask));
    // The answer may come when the screen has already gone another way.
    if (mayLeave && isShown.current) navigation.dispatch(data.action);
  });

  const askToLeave = useEffectEvent(() => permit.request(ask));

  useEffect(() => {
    if (!IS_WEB || !active || !isFocused) return;
    let heldIndex = historyIndex();
    let isReturning = false;

    async function hold(event: Event, isOwnStep: boolean) {
      if (permit.isAllowed()) return;
      // The app's own way back to this screen: the history moves only after the focus.
      if (isOwnStep && !isReturning) {
        heldIndex = historyIndex();
        return;
      }
      event.stopImmediatePropagation();
      const index = historyIndex();
      const steps =
        index !== undefined && heldIndex !== undefined ? index - heldIndex : isReturning ? 0 : -1;
      isReturning = steps !== 0;
      if (!isReturning) return;
      window.history.go(-steps);
      if ((await askToLeave()) && isShown.current) window.history.go(steps);
    }

    popGate.hold = hold;
    return () => {
      if (popGate.hold === hold) popGate.hold = null;
    };
  }, [active, isFocused, permit]);

  // Also from below another screen: a reload takes that one's work too.
  useEffect(
    () => (active ? warnBeforeUnload(() => !permit.isAllowed()) : undefined),
    [active, permit],
  );

  return permit.allow;
}
