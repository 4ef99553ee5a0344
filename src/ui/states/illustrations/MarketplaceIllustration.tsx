import { Illustration } from './Illustration';

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 461.195 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="marketplace-frame">
      <path d="M103.1 257.7A150 200 7 0 0 400.9 294.3V0H103.1Z"/>
    </clipPath>
  </defs>
  <circle cx="232" cy="268" r="222" fill="#FDF1D8"/>
  <circle cx="66" cy="92" r="46" fill="#FBE3DC"/>
  <circle cx="428" cy="462" r="26" fill="#FDF1D8"/>
  <ellipse cx="252" cy="276" rx="150" ry="200" fill="#FF3C14" fill-opacity="0.2" transform="rotate(7 252 276)"/>
  <path d="M404 64L430 98L404 132L378 98Z" fill="#F5C86A"/>
  <path d="M52 372L74 402L52 432L30 402Z" fill="#FF3C14" fill-opacity="0.3"/>
  <g clip-path="url(#marketplace-frame)">
    <g transform="translate(12 0)">
      <g transform="rotate(-5 230 320)">
        <path d="M272 104C318 70 372 98 372 168C372 236 340 262 352 330C314 330 290 296 296 244C301 200 300 160 268 140Z" fill="#33241A"/>
        <path d="M304 116C338 128 346 166 336 210C328 246 322 272 330 302M292 140C316 156 320 190 316 226" stroke="#57331F" stroke-width="4"/>
      </g>
      <path d="M10 520C22 410 92 372 176 346L286 344C372 364 440 410 452 520Z" fill="#FF3C14"/>
      <path d="M286 344C372 364 440 410 452 520H326C338 450 326 392 286 344Z" fill="#E02F0B"/>
      <path d="M330 478C328 448 336 424 352 404" stroke="#AB2007" stroke-width="5"/>
      <path d="M190 236H272V330H190Z" fill="#57331F"/>
      <path d="M190 262C212 292 252 286 272 250V300H190Z" fill="#33241A" fill-opacity="0.55"/>
      <path d="M176 304C196 292 266 290 286 302C294 316 294 342 288 362C262 378 200 380 174 364C168 344 168 320 176 304Z" fill="#E02F0B"/>
      <path d="M176 304C196 292 266 290 286 302C288 308 290 314 290 320C262 332 200 334 172 322C172 315 174 309 176 304Z" fill="#FF3C14"/>
      <path d="M196 344V364M218 348V370M242 348V370M266 344V364" stroke="#AB2007" stroke-width="4"/>
      <g transform="rotate(-5 230 320)">
        <path d="M168 178C168 130 196 106 230 106C268 106 292 134 290 182C288 232 262 280 228 280C192 280 168 228 168 178Z" fill="#57331F"/>
        <ellipse cx="290" cy="204" rx="13" ry="19" fill="#57331F"/>
        <path d="M164 196C150 132 180 84 236 84C288 84 312 124 300 196C296 190 290 186 284 186C284 160 272 142 250 134C222 150 186 152 176 160C170 170 168 184 164 196Z" fill="#33241A"/>
        <path d="M192 128C212 108 244 104 268 118M204 138C226 124 248 122 268 132" stroke="#57331F" stroke-width="4"/>
        <circle cx="284" cy="108" r="17" fill="#F5C86A"/>
        <path d="M184 190Q196 180 208 188M236 188Q248 180 262 190" stroke="#33241A" stroke-width="6"/>
        <path d="M188 208Q198 216 208 208M238 208Q248 216 258 208" stroke="#33241A" stroke-width="5"/>
        <path d="M222 206C220 220 214 228 218 232Q224 236 230 232" stroke="#33241A" stroke-width="4.5"/>
        <path d="M202 246Q224 252 246 244Q240 264 224 264Q208 264 202 246Z" fill="#FFFFFF"/>
        <ellipse cx="190" cy="232" rx="11" ry="8" fill="#FF3C14" fill-opacity="0.35"/>
        <ellipse cx="260" cy="230" rx="11" ry="8" fill="#FF3C14" fill-opacity="0.35"/>
        <circle cx="292" cy="236" r="11" stroke="#F5C86A" stroke-width="5"/>
      </g>
    </g>
  </g>
</svg>`;

/** A smiling person with a ponytail in an oval frame. */
export function MarketplaceIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={0.92239} size={size} />;
}
