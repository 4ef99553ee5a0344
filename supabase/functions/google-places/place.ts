export type Point = { lat: number; lng: number };

export type Category = 'metro' | 'train' | 'bus' | 'mall' | 'store' | 'bank' | 'police';

export type Suggestion = { placeId: string; name: string; address?: string; category?: Category };

export type Place = Point & {
  provider: 'google';
  placeId: string;
  name: string;
  address: string | null;
};

// The listing form takes no longer texts.
export const MAX_NAME = 160;
export const MAX_ADDRESS = 300;

export const MAX_SUGGESTIONS = 20;
