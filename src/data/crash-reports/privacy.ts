/** Addresses carry tokens, codes and search texts behind the question mark or the hash. */
const QUERY = /[?#][^\s"'<>]*=[^\s"'<>]*/g;
/** The reporter names an element by its label, which may be a person's name. */
const ELEMENT_LABEL = /\[(?:aria-label|alt|title)="[^"]*"\]/g;
const QUERY_FIELD = /^(?:(?:http|url)\.(?:query|fragment)|query_string)$/;

function clean<Value>(value: Value): Value {
  if (typeof value === 'string') {
    return value.replace(ELEMENT_LABEL, '').replace(QUERY, '') as Value;
  }
  if (Array.isArray(value)) return value.map(clean) as Value;
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value)
    .filter(([name]) => !QUERY_FIELD.test(name))
    // That one is the reporter's own bookkeeping, full of cycles and never sent.
    .map(([name, field]) => [name, name === 'sdkProcessingMetadata' ? field : clean(field)]);
  return Object.fromEntries(fields);
}

type Note = { category?: string; message?: string; data?: Record<string, unknown> };

/** The phone's own crash reports take the notes along too, so each is cleaned as it is made. */
function cleanNote<Made extends Note>(note: Made): Made | null {
  return note.category === 'console' ? null : clean(note);
}

/** What both reporters are started with: nothing they send says who the person is or lets anybody in. */
export const PRIVATE_REPORTING = {
  sendDefaultPii: false,
  tracesSampleRate: 0.05,
  beforeBreadcrumb: cleanNote,
  beforeSend: clean,
  beforeSendTransaction: clean,
  beforeSendSpan: clean,
};
