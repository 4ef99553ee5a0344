import { useEffect, useRef, useState } from 'react';

import { useActiveLocation } from '@/data/location/active-location';
import { readDevicePosition } from '@/data/location/device-position';
import { useTranslate, type TextKey } from '@/ui/i18n';

import {
  getPlaceDetails,
  searchNearbyPlaces,
  searchPlaces,
  type NearbyIntent,
  type PickedPlace,
  type PlaceSuggestion,
} from './places';

const MIN_QUERY_LENGTH = 2;

type SearchState = {
  query: string;
  rows: PlaceSuggestion[];
  activity: 'idle' | 'searching' | 'nearby' | 'choosing';
  /** Reading the current position runs beside the rest. */
  isLocating: boolean;
  /** Something was asked for since the text was last edited. */
  hasSearched: boolean;
  error?: TextKey;
};

const START: SearchState = {
  query: '',
  rows: [],
  activity: 'idle',
  isLocating: false,
  hasSearched: false,
};

const FRESH_ROWS: Partial<SearchState> = { rows: [], hasSearched: true };

type PlaceSearchOptions = {
  isOpen: boolean;
  sessionToken: string;
  nearbyIntent: NearbyIntent;
  onPick: (place: PickedPlace) => void;
};

/** The searches and the choice of a place picker. */
export function usePlaceSearch(options: PlaceSearchOptions) {
  const { isOpen, sessionToken, nearbyIntent, onPick } = options;
  const { translate } = useTranslate();
  const { location } = useActiveLocation();
  const [state, setState] = useState(START);
  const update = (change: Partial<SearchState>) =>
    setState((current) => ({ ...current, ...change }));

  // An answer counts only while nothing newer was asked for, and none does once the picker has
  // closed: it would pick a place, or send where somebody is, after they backed out.
  const latestRequest = useRef(0);
  const opening = useRef(0);
  function dropRequests() {
    latestRequest.current += 1;
    opening.current += 1;
  }
  useEffect(() => dropRequests, [isOpen]);

  const query = state.query.trim();
  const isBusy = state.activity !== 'idle';
  const canSearch = isOpen && !isBusy && query.length >= MIN_QUERY_LENGTH;

  async function request(
    started: Partial<SearchState>,
    failure: TextKey,
    run: (isWanted: () => boolean) => Promise<Partial<SearchState>>,
  ) {
    const number = ++latestRequest.current;
    const isWanted = () => latestRequest.current === number;
    update({ error: undefined, ...started });
    const answer = await run(isWanted).catch(() => ({ error: failure }));
    if (isWanted()) update({ activity: 'idle', ...answer });
  }

  return {
    ...state,
    isBusy,
    canSearch,
    /** An answer came, and named no place. */
    isEmpty: state.hasSearched && state.rows.length === 0 && !isBusy && !state.error,

    edit(text: string) {
      latestRequest.current += 1;
      const { isLocating } = state;
      setState({ ...START, query: text, isLocating });
    },

    search() {
      if (!canSearch) return;
      void request({ ...FRESH_ROWS, activity: 'searching' }, 'places.searchError', async () => ({
        rows: await searchPlaces(query, sessionToken, location),
      }));
    },

    searchNearby() {
      if (!isOpen || isBusy) return;
      void request({ ...FRESH_ROWS, activity: 'nearby' }, 'places.nearbyError', async () => {
        const position = await readDevicePosition();
        if (!position) return { error: 'location.permissionDenied' };
        const rows = await searchNearbyPlaces(position.lat, position.lng, nearbyIntent);
        return { rows, query: '' };
      });
    },

    choose({ placeId, source }: PlaceSuggestion) {
      if (!isOpen) return;
      void request({ activity: 'choosing' }, 'places.detailsError', async (isWanted) => {
        const token = source === 'autocomplete' ? sessionToken : null;
        const place = await getPlaceDetails(placeId, token);
        if (isWanted()) onPick(place);
        return {};
      });
    },

    async chooseCurrentPosition() {
      if (!isOpen) return;
      const startedIn = opening.current;
      const name = translate('location.currentLocation');
      update({ isLocating: true, error: undefined });
      await readDevicePosition()
        .then((position) => {
          if (!position || opening.current !== startedIn) return;
          onPick({ provider: 'current', placeId: null, name, address: null, ...position });
        })
        .catch(() => undefined);
      // A pick closes the picker, so one that is still open has failed.
      if (opening.current === startedIn) {
        update({ isLocating: false, error: 'location.permissionDenied' });
      }
    },

    reset() {
      dropRequests();
      setState(START);
    },
  };
}
