import { Illustration } from './Illustration';

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 336.412 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="conversation-screen">
      <rect x="131" y="46" width="180" height="420" rx="19"/>
    </clipPath>
  </defs>
  <g fill-opacity="0.2">
    <circle cx="156" cy="262" r="154" fill="#F5C86A"/>
    <circle cx="30" cy="72" r="22" fill="#FF3C14"/>
    <path d="M92 24L104 40L92 56L80 40Z" fill="#E02F0B"/>
    <path d="M60 8L68 19L60 30L52 19Z" fill="#FF3C14"/>
    <path d="M13 398L24 413L13 428L2 413Z" fill="#F5C86A"/>
  </g>
  <ellipse cx="176" cy="486" rx="158" ry="9" fill="#000000" fill-opacity="0.1"/>
  <rect x="128" y="30" width="204" height="454" rx="32" fill="#DDD5C9"/>
  <rect x="120" y="30" width="203" height="454" rx="32" fill="#EFEAE5"/>
  <rect x="123" y="33" width="197" height="448" rx="29" fill="#F5F2EF"/>
  <rect x="131" y="46" width="180" height="420" rx="19" fill="#4A3226"/>
  <rect x="195" y="55" width="52" height="12" rx="6" fill="#241A12"/>
  <circle cx="223" cy="250" r="80" fill="#AB2007"/>
  <path d="M201 86H283Q297 86 297 100V124Q297 138 283 138H240L224 152V138H201Q187 138 187 124V100Q187 86 201 86Z" fill="#F5F2EF"/>
  <g transform="translate(242 112) rotate(-14)">
    <path d="M-26 0L-14 -11H24V11H-14Z" fill="#FF3C14" stroke="#FF3C14" stroke-width="6"/>
    <circle cx="-15" cy="0" r="3.5" fill="#F5F2EF"/>
    <path d="M-1 0L5 6L16 -5" stroke="#F5F2EF" stroke-width="4"/>
  </g>
  <g clip-path="url(#conversation-screen)">
    <g transform="rotate(-6 240 470)">
      <path d="M196 240C192 196 216 178 244 178C278 178 298 202 296 244C295 272 308 288 302 310C296 330 268 330 246 326C222 332 194 330 190 308C186 288 198 270 196 240Z" fill="#241A12"/>
      <path d="M168 490C168 420 166 376 184 350C194 336 212 330 228 327H262C280 330 300 336 310 352C324 378 322 420 324 490Z" fill="#F5C86A"/>
      <path d="M290 490C294 440 292 410 288 384L312 356C324 384 322 420 324 490Z" fill="#000000" fill-opacity="0.1"/>
      <path d="M230 284H260V326C264 327 266 328 268 329C264 358 226 358 222 329L230 326Z" fill="#D4A181"/>
      <path d="M230 290H260V298C252 310 240 313 230 311Z" fill="#000000" fill-opacity="0.1"/>
      <path d="M221 329C226 360 264 360 269 329" stroke="#F5F2EF" stroke-width="6"/>
      <circle cx="280" cy="256" r="8" fill="#D4A181"/>
      <path d="M204 246C204 214 220 198 242 198C264 198 279 216 279 246C279 278 262 299 240 299C218 299 204 276 204 246Z" fill="#D4A181"/>
      <path d="M199 250C194 204 218 186 244 188C272 188 288 214 282 250C262 246 236 234 224 214C220 230 210 242 199 250Z" fill="#241A12"/>
      <circle cx="281" cy="269" r="5" fill="#F5C86A"/>
      <path d="M215 253Q221 246 227 253M247 253Q253 246 259 253" stroke="#241A12" stroke-width="3.4"/>
      <path d="M235 258Q231 266 237 267" stroke="#000000" stroke-opacity="0.2" stroke-width="2.6"/>
      <path d="M226 274Q238 277 251 273Q249 288 239 288Q229 288 226 274Z" fill="#AB2007"/>
      <path d="M228 275Q238 278 249 274L248 279Q238 282 229 279Z" fill="#FFFFFF"/>
      <g fill="#FF3C14" fill-opacity="0.25">
        <ellipse cx="215" cy="267" rx="7" ry="5"/>
        <ellipse cx="263" cy="266" rx="8" ry="5"/>
      </g>
      <path d="M192 386C188 420 190 450 192 480" stroke="#000000" stroke-opacity="0.1" stroke-width="4"/>
    </g>
  </g>
  <path d="M160 380L149 330" stroke="#D4A181" stroke-width="17"/>
  <g transform="translate(148 324) rotate(-12)" stroke="#D4A181">
    <path d="M0 0V-8" stroke-width="23"/>
    <path d="M-8 -12L-12 -28M-3 -14L-4 -35M3 -14L5 -36M8 -12L13 -30M8 -2L20 -12" stroke-width="6.4"/>
  </g>
  <path d="M190 362C180 384 170 404 163 400C159 396 157 384 154 368" stroke="#F5C86A" stroke-width="28"/>
  <path d="M143 357L162 352" stroke="#F5F2EF" stroke-width="8"/>
  <path d="M40 346H72L66 410L58 472H38L40 410Z" fill="#4A3226"/>
  <path d="M58 346H94L96 410L98 472H77L70 408Z" fill="#4A3226"/>
  <path d="M68 372L70 408L77 472H83L76 406Z" fill="#33241A"/>
  <path d="M37 470H59C68 473 73 477 73 484H36ZM76 470H99C110 473 116 477 116 484H76Z" fill="#E02F0B"/>
  <path d="M37 485H72M77 485H115" stroke="#F5F2EF" stroke-width="5"/>
  <path d="M113 272L117 244" stroke="#D4A181" stroke-width="11"/>
  <g transform="translate(117 242) rotate(8) scale(0.68)" stroke="#D4A181">
    <path d="M0 0V-8" stroke-width="23"/>
    <path d="M8 -12L12 -28M3 -14L4 -35M-3 -14L-5 -36M-8 -12L-13 -30M-8 -2L-20 -12" stroke-width="6.8"/>
  </g>
  <path d="M84 268C94 282 103 298 109 295C112 292 113 278 114 268" stroke="#E02F0B" stroke-width="20"/>
  <path d="M108 258L122 260" stroke="#AB2007" stroke-width="7"/>
  <path d="M59 230H77V258H59Z" fill="#D4A181"/>
  <path d="M59 234H77V246Q66 247 59 240Z" fill="#000000" fill-opacity="0.1"/>
  <path d="M36 274C37 258 50 251 66 251C84 251 95 258 96 274L98 350Q66 358 36 350Z" fill="#FF3C14"/>
  <path d="M59 250Q69 255 79 250L83 354H70Z" fill="#F5F2EF"/>
  <path d="M58 248L50 258L64 272L62 254ZM79 248L88 257L81 270L77 254Z" fill="#AB2007"/>
  <path d="M38 349Q52 353 67 353M86 352L96 350" stroke="#AB2007" stroke-width="7"/>
  <path d="M44 270C32 286 22 304 24 312C26 320 38 328 47 332" stroke="#E02F0B" stroke-width="20"/>
  <path d="M56 323L52 343" stroke="#AB2007" stroke-width="4"/>
  <g transform="rotate(4 68 236)">
    <path d="M46 208C46 190 56 182 69 182C83 182 92 192 92 209C92 228 83 240 71 240C57 240 46 226 46 208Z" fill="#D4A181"/>
    <path d="M45 216C36 196 42 180 54 177C60 168 78 167 86 173C98 174 100 188 92 197C82 199 68 196 60 192C59 200 56 206 52 209L51 217Z" fill="#33241A"/>
    <circle cx="47" cy="215" r="6" fill="#D4A181"/>
    <ellipse cx="67" cy="210" rx="2.2" ry="2.8" fill="#241A12"/>
    <ellipse cx="84" cy="210" rx="2.2" ry="2.8" fill="#241A12"/>
    <path d="M77 212Q81 218 76 219" stroke="#000000" stroke-opacity="0.2" stroke-width="2"/>
    <path d="M67 224Q75 226 83 223Q81 232 75 232Q69 232 67 224Z" fill="#FFFFFF"/>
    <ellipse cx="60" cy="220" rx="5" ry="3.5" fill="#FF3C14" fill-opacity="0.25"/>
  </g>
  <path d="M38 108H90Q104 108 104 122V132Q104 146 90 146H80V158L66 146H38Q24 146 24 132V122Q24 108 38 108Z" fill="#FF3C14"/>
  <path d="M46 127h0.1M64 127h0.1M82 127h0.1" stroke="#F5F2EF" stroke-width="9"/>
</svg>`;

/** Somebody waves to a person who leans out of a large phone. */
export function ConversationIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={0.672824} size={size} />;
}
