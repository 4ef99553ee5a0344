import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { onlineManager } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { useConversations } from '@/data/conversations/conversations';
import { rereadMessages } from '@/data/conversations/messages';
import type { Message } from '@/data/conversations/records';
import { useShareListingToChat } from '@/data/conversations/share-listing';
import { useConversationUnreadCounts } from '@/data/conversations/unread-counts';
import { releaseImageUri } from '@/data/media/image-uri';
import { queryClient } from '@/data/query-client';
import { chatKeys } from '@/data/query-keys';
import { addListings, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';
import * as channels from '@/notifications/live/keep-channel';
import { useMessageBanners } from '@/notifications/live/useMessageBanners';

import { useChatImages } from './images/useChatImages';
import { isUnreadFor } from './inbox/filters';
import { appendMessage } from './live/arrivals';
import { useMarkConversationRead } from './live/read-state';
import { useMessagesRealtime } from './live/useMessagesRealtime';
import { useThreadMessages } from './live/useThreadMessages';
import { useChatSend } from './sending/useChatSend';

jest.mock('@/data/media/image-uri');

const backend = withLocalBackend();
const READ = /messages\?select.*order=created_at\.desc/;
const INSERT = /messages\?select=[^&]*$/;
const LOOK_UP = /messages\?select=.*&id=eq/;
const tellFailure = jest.fn();
const hear = jest.fn();

let chatId: string;
let me: string;
let other: string;

beforeEach(async () => {
  restoreNetwork();
  jest.mocked(releaseImageUri).mockClear();
  tellFailure.mockClear();
  hear.mockClear();
  other = (await createAccount(backend.current)).id;
  me = (await signInAsNewPerson(backend.current)).id;
  chatId = await startChat();
});

async function startChat() {
  const [listingId] = await addListings(other);
  const [chat] = await sql<{ id: string }>(
    'insert into conversations (listing_id, buyer_id, seller_id) values ($1, $2, $3) returning id',
    listingId,
    me,
    other,
  );
  return chat!.id;
}

/** The other side writes these; several share one instant. */
const receive = (...bodies: string[]) =>
  sql(
    `insert into messages (conversation_id, sender_id, kind, body, created_at)
     select $1, $2, 'text', body, now() from unnest($3::text[]) as body`,
    chatId,
    other,
    bodies,
  );

const numbered = (name: string, count: number) =>
  Array.from({ length: count }, (_, index) => name + index);

async function stored(column = 'body') {
  const rows = await sql<{ value: unknown }>(
    `select ${column} as value from messages where conversation_id = $1 order by created_at, id`,
    chatId,
  );
  return rows.map(({ value }) => value);
}

/** Sending as a screen does it, which is told of a failure. */
function useSending(conversationId: string) {
  const { sendText, sendImages, retry } = useChatSend(conversationId, me);
  const tell = (sending: Promise<void>) => void sending.catch(tellFailure);
  return {
    sendText: (...text: Parameters<typeof sendText>) => tell(sendText(...text)),
    sendImages: (...images: Parameters<typeof sendImages>) => tell(sendImages(...images)),
    retry: (...message: Parameters<typeof retry>) => tell(retry(...message)),
  };
}

function useThread(isLive: boolean) {
  const thread = useThreadMessages(chatId);
  const liveId = isLive ? chatId : undefined;
  useMessagesRealtime(liveId, hear);
  useMarkConversationRead(liveId, thread.messages);
  return {
    ...thread,
    ...useSending(chatId),
    ...useChatImages(chatId, thread.messages),
    unread: useConversationUnreadCounts().data?.[chatId],
  };
}

async function openThread(isLive = false) {
  const screen = await openScreen(useThread, isLive);
  const shown = () =>
    screen.result.current.messages
      .map(({ body, localStatus }) => (localStatus ? `${body} (${localStatus})` : body))
      .reverse();
  const expectShown = (rows: unknown[]) => waitFor(() => expect(shown()).toEqual(rows));
  return { ...screen, shown, expectShown, thread: () => screen.result.current };
}

const reread = () => press(() => rereadMessages(queryClient, chatId));

test('texts show at once and are stored in the order written, however slow the first is', async () => {
  const { thread, expectShown } = await openThread();
  const release = holdAnswers(INSERT);
  act(() => ['a', 'b', 'c'].forEach((body) => thread().sendText(body)));
  await expectShown(['a (pending)', 'b (pending)', 'c (pending)']);
  expect(countSent(INSERT)).toBe(1);
  release();
  await expectShown(['a', 'b', 'c']);
  expect(await stored()).toEqual(['a', 'b', 'c']);
});

test('a failed text keeps its place, also after leaving, and two taps on retry send it once', async () => {
  await receive('a');
  const first = await openThread();
  await first.expectShown(['a']);
  disturb(INSERT, 'cut', 2);
  act(() => ['b', 'c'].forEach((body) => first.thread().sendText(body)));
  await first.expectShown(['a', 'b (failed)', 'c (failed)']);
  await receive('d');
  await reread();
  act(() => first.thread().sendText('e'));
  await first.expectShown(['a', 'b (failed)', 'c (failed)', 'd', 'e']);
  first.unmount();

  const { thread, expectShown } = await openThread();
  const failed = thread().messages.find(({ body }) => body === 'b')!;
  act(() => [failed, failed].forEach((message) => thread().retry(message)));
  await expectShown(['a', 'c (failed)', 'd', 'e', 'b']);
  expect(await stored()).toEqual(['a', 'd', 'e', 'b']);
});

test('a message that is slow to be stored holds up no other chat', async () => {
  const { thread, expectShown } = await openThread();
  const elsewhere = await openScreen(useSending, await startChat());
  const release = holdAnswers(INSERT);
  act(() => elsewhere.result.current.sendText('slow'));
  act(() => thread().sendText('a'));
  await expectShown(['a']);
  release();
});

test('when only the answer is lost, nobody reads that a message failed', async () => {
  const { thread, expectShown } = await openThread();
  disturb(INSERT, 'answer-lost');
  act(() => thread().sendText('a'));
  await expectShown(['a']);
  expect(tellFailure).not.toHaveBeenCalled();
});

test('a retry after a lost answer stores neither the message nor its photo twice', async () => {
  const { thread, expectShown } = await openThread();
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  const photo = takePhoto();
  disturb(INSERT, 'answer-lost');
  disturb(LOOK_UP, 'cut');
  act(() => thread().sendImages([photo]));
  await expectShown(['Imagen (failed)']);
  expect(releaseImageUri).not.toHaveBeenCalled();

  act(() => thread().retry(thread().messages[0]!));
  await expectShown(['Imagen']);
  expect(releaseImageUri).toHaveBeenCalledWith(photo.uri);
  const paths = await stored('image_storage_path');
  expect(paths).toHaveLength(1);
  await waitFor(async () => expect(await storedFiles(chatId)).toEqual(paths));
});

test('a listing that is shared again after its answer was lost comes once', async () => {
  const { result } = await openScreen(useShareListingToChat);
  const [listingId] = await addListings(other);
  const share = () =>
    result.current.mutateAsync({ conversationId: chatId, listingId: listingId!, body: 'x' });
  disturb(INSERT, 'answer-lost');
  disturb(LOOK_UP, 'cut');
  expect(await press(share)).toHaveProperty('message');
  await press(share);
  expect(await stored('shared_listing_id')).toEqual([listingId]);
  await press(share);
  expect(await stored('shared_listing_id')).toEqual([listingId, listingId]);
});

test("photos are stored in the strip's order, and one that fails stops no other", async () => {
  const { thread, expectShown } = await openThread();
  const photos = [100, 200, 300, 400].map((width) => ({ ...takePhoto(), width, height: 100 }));
  const releaseFirst = holdAnswers(/sign-message-image-upload/);
  disturb(INSERT, { delayMs: 0 });
  disturb(INSERT, 'cut');
  act(() => thread().sendImages(photos));
  await waitFor(async () => expect(await storedFiles(chatId)).toHaveLength(3));
  expect(await stored()).toEqual([]);

  releaseFirst();
  await expectShown(['Imagen', 'Imagen (failed)', 'Imagen', 'Imagen']);
  expect(await stored('image_width')).toEqual([100, 300, 400]);
  await waitFor(async () => expect(await storedFiles(chatId)).toHaveLength(3));
  expect(tellFailure).toHaveBeenCalledTimes(1);
});

test('the viewer opens at the tapped photo, also one that its list was read without', async () => {
  const { thread } = await openThread();
  for (const count of [1, 2]) {
    act(() => thread().sendImages([takePhoto()]));
    await waitFor(() => expect(Object.keys(thread().imageUrls)).toHaveLength(count));
    const { id } = thread().messages[0]!;
    act(() => thread().openViewer(id));
    expect(thread().viewerImages).toHaveLength(count);
    expect(thread().viewerImages[thread().viewerInitialIndex]!.id).toBe(id);
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    act(() => thread().closeViewer());
  }
});

test('pages skip and repeat nothing, and a re-read keeps the oldest that was shown', async () => {
  await receive(...numbered('old', 120));
  const { thread, expectShown, unmount } = await openThread();
  await expectShown((await stored()).slice(-50));
  act(() => thread().loadOlder());
  await expectShown((await stored()).slice(-100));

  await receive(...numbered('new', 70));
  const release = holdAnswers(READ);
  const reading = rereadMessages(queryClient, chatId);
  // Asked for while the others are being read.
  act(() => thread().loadOlder());
  release();
  await press(() => reading);
  await expectShown(await stored());

  unmount();
  expect((await openThread()).shown()).toEqual((await stored()).slice(-50));
});

test('a message that arrives during a read stays, and the history joins it', async () => {
  await receive('a');
  const release = holdAnswers(READ);
  const { thread, expectShown } = await openThread();
  await waitFor(() => expect(countSent(READ)).toBe(1));
  act(() => thread().sendText('b'));
  await expectShown(['b']);
  release();
  await expectShown(['a', 'b']);
});

test('a chat in which something is written leads the list before that is read again', async () => {
  const { thread } = await openThread();
  await startChat();
  const list = await openScreen(useConversations);
  const order = () => list.result.current.data?.map(({ id }) => id === chatId);
  await waitFor(() => expect(order()).toEqual([false, true]));
  const release = holdAnswers(/conversations\?select/, Infinity);
  act(() => thread().sendText('a'));
  await waitFor(() => expect(order()).toEqual([true, false]));
  expect(isUnreadFor(list.result.current.data![0]!, me)).toBe(false);
  release();
});

test('what was read before a message moves its chat no more, and what was unread stays so', async () => {
  await startChat();
  const list = await openScreen(useConversations);
  const first = () => list.result.current.data?.[0];
  const isUnread = () => isUnreadFor(first()!, me);
  await waitFor(() => expect(first()).toBeDefined());
  const LIST = /conversations\?select/;
  const write = async (sender: string) => {
    const [message] = await sql<Message>(
      `insert into messages (conversation_id, sender_id, kind, body) values ($1, $2, 'text', 'a')
       returning *, to_json(created_at)#>>'{}' as created_at`,
      chatId,
      sender,
    );
    return message!;
  };

  const sent = countSent(LIST);
  const release = holdAnswers(LIST);
  void queryClient.invalidateQueries({ queryKey: chatKeys.conversationsAll });
  await waitFor(() => expect(countSent(LIST)).toBe(sent + 1));
  await press(() => new Promise((resolve) => setTimeout(resolve, 100)));
  const message = await write(other);
  act(() => appendMessage(queryClient, message));
  release();
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  expect(first()?.id).toBe(chatId);
  expect(isUnread()).toBe(true);

  const mine = await write(me);
  act(() => appendMessage(queryClient, mine));
  await waitFor(() => expect(first()?.messages[0]?.sender_id).toBe(me));
  expect(isUnread()).toBe(true);
});

const unread = () =>
  sql('select from conversations where id = $1 and last_message_at > buyer_last_read_at', chatId);

test('what comes into an open thread is unread until the phone is taken up', async () => {
  const { expectShown } = await openThread(true);
  AppState.currentState = 'background';
  await receive('a');
  await expectShown(['a']);
  // Longer than a burst of messages is waited for.
  await press(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(await unread()).toHaveLength(1);

  AppState.currentState = 'active';
  jest.mocked(AppState.addEventListener).mock.calls.forEach(([, hear]) => hear('active'));
  await waitFor(async () => expect(await unread()).toHaveLength(0));
});

test('what was read without a network counts as read once it is back', async () => {
  const { expectShown } = await openThread(true);
  disturb(/mark_conversation_read/, 'cut');
  await receive('a');
  await expectShown(['a']);
  await waitFor(() => expect(countSent(/mark_conversation_read/)).toBe(1));
  expect(await unread()).toHaveLength(1);

  act(() => onlineManager.setOnline(false));
  act(() => onlineManager.setOnline(true));
  await waitFor(async () => expect(await unread()).toHaveLength(0));
});

test('the thread tells of each message that others write while it is open', async () => {
  await openThread(true);
  // A read brings those that come before the feed listens.
  await waitFor(async () => {
    await receive('a');
    expect(hear).toHaveBeenCalledWith(expect.objectContaining({ body: 'a' }));
  });
});

/** Stands for the live service in the next feed that opens; the answer tells of a row. */
function speakForService() {
  let hear: (change: { new: unknown }) => void;
  jest.spyOn(channels, 'keepChannel').mockImplementationOnce((_name, listen) => {
    listen({ on: (...[, , listener]: any[]) => (hear = listener) } as never);
    return () => {};
  });
  return (row: unknown) => act(() => hear({ new: row }));
}

test('what the live service has lost comes with what it tells next', async () => {
  const tell = speakForService();
  await receive('a');
  const { expectShown } = await openThread(true);
  await expectShown(['a']);
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  async function tellOf(body: string) {
    await receive(body);
    const [message] = await sql(
      'select to_json(messages) as row from messages where conversation_id = $1 and body = $2',
      chatId,
      body,
    );
    tell(message!.row);
  }
  await receive('b');
  await tellOf('c');
  await expectShown(['a', 'b', 'c']);

  // A long history isn't read again for every message.
  const HISTORY = /messages\?select=(?!id&).*order=created_at\.desc/;
  const sent = countSent(HISTORY);
  await tellOf('d');
  await expectShown(['a', 'b', 'c', 'd']);
  await press(() => new Promise((resolve) => setTimeout(resolve, 1500)));
  expect(countSent(HISTORY)).toBe(sent);
});

test('the list of chats appears although messages keep coming', async () => {
  const LIST = /conversations\?select.*order=last_message/;
  const tell = speakForService();
  const answerFirst = holdAnswers(LIST, 2);
  const answerLater = holdAnswers(LIST, Infinity);
  const list = await openScreen(() => {
    useMessageBanners();
    return useConversations().data;
  });
  for (let count = 0; count < 4; count++) tell({ conversation_id: chatId, sender_id: me });
  await waitFor(() => expect(countSent(LIST)).toBeGreaterThan(1));
  answerFirst();
  await waitFor(() => expect(list.result.current).toHaveLength(1));
  answerLater();
});

test('what came while the thread was covered shows when it is back, and counts as read', async () => {
  const { thread, expectShown, rerender } = await openThread(true);
  await receive('a');
  await expectShown(['a']);
  await waitFor(async () => expect(await unread()).toHaveLength(0));

  rerender(false);
  await receive('b');
  await press(() => queryClient.invalidateQueries({ queryKey: ['conversation-unread-counts'] }));
  await waitFor(() => expect(thread().unread).toBe(1));
  rerender(true);
  await receive('c');
  await expectShown(['a', 'b', 'c']);
  await waitFor(async () => expect(await unread()).toHaveLength(0));
  await waitFor(() => expect(thread().unread).toBe(0));
});
