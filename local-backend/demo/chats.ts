import { readBlocks } from './blocks';
import { Chance } from './chance';
import { MINUTE, readHours } from './timeline';

export type Line = { side: 'buyer' | 'seller'; text: string; hoursAgo: number };

type Chat = {
  titleStart: string;
  buyer: string;
  lines: Line[];
  /** Whoever did not write the last lines has not seen them. */
  isUnread: boolean;
};

/**
 * Reads chats/*.txt:
 *   start of a listing's title | the buyer's nickname | age of the last line, such as 20m | unread
 *   > what the buyer says
 *   < what the seller says
 *   ... 2d
 * The last is a pause. A line such as "> /offer 450" does something; life/dealing.ts lists what.
 */
export function readChats(): Chat[] {
  return readBlocks('chats').map(({ fields, lines }) => {
    const [titleStart = '', buyer = '', age = '', unread] = fields;
    const chance = new Chance(`${titleStart} ${buyer}`);
    return {
      titleStart,
      buyer,
      lines: timed(lines.flatMap(spelledOut), readHours(age), chance),
      isUnread: unread === 'unread',
    };
  });
}

/** "/deal 450" stands for a sale at this price that goes the plain way. */
function spelledOut(line: string): string[] {
  const [command, price] = line.split(' ');
  if (command !== '/deal') return [line];
  return [`> /offer ${price}`, '< /accept', '< /place', '... 21h', '< /deliver', '> /confirm'];
}

function timed(texts: string[], lastHoursAgo: number, chance: Chance): Line[] {
  const lines: Line[] = [];
  let hoursAgo = lastHoursAgo;
  for (const text of [...texts].reverse()) {
    if (text.startsWith('... ')) {
      hoursAgo += readHours(text.slice(4));
      continue;
    }
    if (!/^[<>] /.test(text)) throw new Error(`Nobody says: ${text}`);
    const side = text.startsWith('>') ? 'buyer' : 'seller';
    const next = lines[0];
    if (next) hoursAgo += MINUTE * chance.between(0.3, next.side === side ? 1 : 9);
    lines.unshift({ side, text: text.slice(2), hoursAgo });
  }
  return lines;
}
