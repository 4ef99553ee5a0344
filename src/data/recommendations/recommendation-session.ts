import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';

import { supabase } from '../backend';
import { newUuid } from '../uuid';

const STORAGE_KEY = 'brivola:recommendation-session';
const EVENTS_PER_CALL = 50;

type RecommendationEvent = {
  listing_id: string;
  event_type: 'impression' | 'detail_view';
  position?: number;
  source: string;
};

async function findSession() {
  let stored: string | null;
  try {
    stored = await AsyncStorage.getItem(STORAGE_KEY);
  } catch {
    return newUuid();
  }
  if (stored) return stored;
  const created = newUuid();
  await AsyncStorage.setItem(STORAGE_KEY, created).catch(() => {});
  return created;
}

let lookup: Promise<string> | undefined;

/** This device's id in every recommendation call; it belongs to no user. */
export const ensureRecommendationSession = () => (lookup ??= findSession());

export function useRecommendationSession() {
  const [sessionId, setSessionId] = useState<string>();
  useEffect(() => {
    let isShown = true;
    void ensureRecommendationSession().then((id) => {
      if (isShown) setSessionId(id);
    });
    return () => {
      isShown = false;
    };
  }, []);
  return sessionId;
}

export async function recordRecommendationEvents(
  sessionId: string,
  requestId: string,
  events: RecommendationEvent[],
) {
  for (let start = 0; start < events.length; start += EVENTS_PER_CALL) {
    const { error } = await supabase.rpc('record_recommendation_events', {
      p_session_id: sessionId,
      p_request_id: requestId,
      p_events: events.slice(start, start + EVENTS_PER_CALL),
    });
    if (error) throw error;
  }
}
