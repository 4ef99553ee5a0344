import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export type DemoListing = {
  title: string;
  description: string;
  priceMxn: number;
  originalPriceMxn: number | null;
  condition: string;
  /** Slugs of category, subcategory and, where there is one, item type. */
  kind: string[];
  brand: string | undefined;
  /** What the photos show: an icon's name, more with "+". */
  picture: string;
};

export type DemoPerson = {
  username: string;
  name: string;
  bio: string;
  city: string;
  /** An icon, or "-" for somebody without a picture. */
  avatar: string;
  places: string[];
  interests: string[];
  listings: DemoListing[];
};

const folder = join(__dirname, 'people');

/**
 * Reads people/*.txt. Each block is a line of fields and a text:
 *   @username | name | city | avatar | meetup places | interests
 *   title | price (earlier price) | condition | category/subcategory/type brand | picture
 * A listing belongs to the person above it.
 */
export function readPeople(): DemoPerson[] {
  const people: DemoPerson[] = [];
  for (const file of readdirSync(folder).sort()) {
    const blocks = readFileSync(join(folder, file), 'utf8')
      .trim()
      .split(/\n{2,}/);
    for (const block of blocks) {
      const [head = '', ...text] = block.split('\n');
      const fields = head.split(' | ');
      if (fields.length !== (head.startsWith('@') ? 6 : 5)) throw new Error(`${file}: ${head}`);
      if (head.startsWith('@')) people.push(readPerson(fields, text.join('\n')));
      else people.at(-1)!.listings.push(readListing(fields, text.join('\n')));
    }
  }
  return people;
}

function readPerson(fields: string[], bio: string): DemoPerson {
  const [username = '', name = '', city = '', avatar = '', places = '', interests = ''] = fields;
  return {
    username: username.slice(1),
    name,
    bio,
    city,
    avatar,
    places: places.split(', '),
    interests: interests.split(', '),
    listings: [],
  };
}

function readListing(fields: string[], description: string): DemoListing {
  const [title = '', prices = '', condition = '', where = '', picture = ''] = fields;
  const [price, original] = prices.match(/\d+/g)!.map(Number);
  const [kind = '', brand] = where.split(' ');
  return {
    title,
    description,
    priceMxn: price!,
    originalPriceMxn: original ?? null,
    condition,
    kind: kind.split('/'),
    brand,
    picture,
  };
}
