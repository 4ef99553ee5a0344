import { readBlocks } from './blocks';
import { readHours } from './timeline';

export type Person = {
  username: string;
  /** The start of the username, as in the address "vale@brivola.test". */
  nickname: string;
  name: string;
  bio: string;
  city: string;
  /** The icon that the profile picture shows. */
  avatar: string | undefined;
  places: string[];
  interests: string[];
  listings: Listing[];
};

export type Listing = {
  seller: Person;
  title: string;
  description: string;
  priceMxn: number;
  originalPriceMxn: number | null;
  condition: string;
  /** Slugs of category, subcategory and, where there is one, item type, joined by "/". */
  kind: string;
  brand: string | undefined;
  /** What the photos show: "bicycle:teal+bike-helmet @street". Paint, second object and scene are optional. */
  picture: string;
  isDraft: boolean;
  /** Left to chance where it is not given. */
  hoursAgo: number | undefined;
};

/**
 * Reads people/*.txt. A person is followed by a bio and a listing by its description:
 *   @username | name | city | avatar | meetup places | interests
 *   title | price (earlier price) | condition | kind brand | picture | "draft" or an age such as 3d
 * A listing belongs to the person above it. "-" stands for nothing.
 */
export function readPeople(): Person[] {
  const people: Person[] = [];
  for (const { fields, lines } of readBlocks('people')) {
    if (fields.length < 5) throw new Error(`Fields are missing in: ${fields.join(' | ')}`);
    const seller = people.at(-1)!;
    if (fields[0]!.startsWith('@')) people.push(readPerson(fields, lines.join('\n')));
    else seller.listings.push(readListing(fields, lines.join('\n'), seller));
  }
  return people;
}

const list = (field = '-') => (field === '-' ? [] : field.split(', '));

function readPerson(fields: string[], bio: string): Person {
  const [handle = '', name = '', city = '', avatar, places, interests] = fields;
  const username = handle.slice(1);
  return {
    username,
    nickname: username.split('_')[0]!,
    name,
    bio,
    city,
    avatar: list(avatar)[0],
    places: list(places),
    interests: list(interests),
    listings: [],
  };
}

function readListing(fields: string[], description: string, seller: Person): Listing {
  const [title = '', prices = '', condition = '', where = '', picture = '', when] = fields;
  const [price, original] = prices.match(/\d+/g)!.map(Number);
  const [kind = '', brand] = where.split(' ');
  return {
    seller,
    title,
    description,
    priceMxn: price!,
    originalPriceMxn: original ?? null,
    condition,
    kind,
    brand,
    picture,
    isDraft: when === 'draft',
    hoursAgo: when && when !== 'draft' ? readHours(when) : undefined,
  };
}
