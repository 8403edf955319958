/** The first-run guide and the coach's tips. */
export const guideTexts = {
  'Welcome to Saltmere': '欢迎来到盐沼港',
  'Fish the island, sell your catch': '环岛垂钓，出售渔获',
  'Catch fish from the <b>beach</b>, the <b>pier</b> or your <b>boat</b>. Different fish bite in the shallows, around the pier, over the reef and out in deep water, and they change with the time of day.':
    '在<b>沙滩</b>、<b>码头</b>或<b>船上</b>都能钓鱼。浅滩、码头周围、礁石上方和深水区咬钩的鱼各不相同，也会随时间变化。',
  'Sell your catch to <b>Joe</b> at the fish stand by the pier, then spend the money on upgrades from <b>Marta</b> at the chandlery by the boathouse: stronger line, a faster reel, a bigger hold, a fish finder and lights for fishing at night.':
    '把渔获卖给码头边鱼摊的<b>乔</b>，再拿钱去船屋旁的船具店找<b>玛尔塔</b>买升级：更结实的鱼线、更快的渔轮、更大的鱼舱、探鱼器，还有夜钓用的灯。',
  'Getting around': '四处走走',
  Fishing: '钓鱼',
  'Joe and Marta': '乔和玛尔塔',
  'Take out the rod (by the water or on the boat)': '拿出鱼竿（在水边或船上）',
  'Wind up, release to cast. Hold longer to cast farther': '蓄力，松开抛竿。按得越久，抛得越远',
  'Strike when the bobber is <b>pulled under</b> (dips are only nibbles)':
    '浮漂<b>被拖入水下</b>时提竿（点动只是试探）',
  'Reel in. <b>Let go when the tension turns red</b>, or the line snaps':
    '收线。<b>张力变红就松开</b>，否则会断线',
  'Reel an empty line back in': '收回空线',
  'Your cooler and fish log': '你的保温箱和渔获图鉴',
  'Move, mouse to look, <kbd>Shift</kbd> to run': '移动，鼠标环顾，按 <kbd>Shift</kbd> 奔跑',
  'Board the boat, take the helm, talk to Joe and Marta': '上船、掌舵、和乔与玛尔塔交谈',
  '<b>Joe</b> · fish stand by the pier': '<b>乔</b> · 码头边的鱼摊',
  '<b>Marta</b> · chandlery by the boathouse': '<b>玛尔塔</b> · 船屋旁的船具店',
  'Both are marked on the map in the lower right.': '两人都标在右下角的地图上。',
  'On the boat: sleep until morning. Sleep and food give you new strength':
    '在船上：睡到天亮。睡觉和吃东西能恢复体力',
  'Running, swimming and fighting fish take <b>energy</b>. Eat from your cooler (<kbd>I</kbd>), best cooked at the campfire, or sleep on the boat (<kbd>G</kbd>).':
    '奔跑、游泳和遛鱼都会消耗<b>体力</b>。可以吃保温箱里的鱼（<kbd>I</kbd>），在篝火上烤熟更好，也可以在船上睡一觉（<kbd>G</kbd>）。',
  Next: '下一页',
  "Let's fish": '开始钓鱼',
  Skip: '跳过',
  'Enter · Esc to skip': 'Enter 继续 · Esc 跳过',
  Tip: '提示',
  'Hold the <b>left mouse button</b> to wind up and release to cast. Try deeper water, around the pier or over the reef.':
    '按住<b>鼠标左键</b>蓄力，松开抛竿。试试深水区、码头周围或礁石上方。',
  'The bobber is dipping: something is <b>nibbling</b>. Wait until it is <b>pulled under</b>, then click to strike.':
    '浮漂在点动：有鱼在<b>试探</b>。等它<b>被拖入水下</b>再点击提竿。',
  '<b>Hold the left mouse button</b> to reel. When the tension needle nears the <b>red</b>, let go until it settles, then reel again.':
    '<b>按住鼠标左键</b>收线。张力指针接近<b>红色区</b>时松开，等它回落再继续收线。',
  'Into the cooler (<kbd>I</kbd>). Sell your catch to <b>Joe</b> at the fish stand by the pier: he is on the map.':
    '已放进保温箱（<kbd>I</kbd>）。把渔获卖给码头鱼摊的<b>乔</b>：他在地图上标着。',
  'Your cooler is <b>full</b>. Sell to Joe, or buy a bigger hold from Marta at the chandlery.':
    '你的保温箱<b>满了</b>。卖给乔，或者去船具店找玛尔塔买个更大的鱼舱。',
  'Your boat. <kbd>E</kbd> to board, <kbd>E</kbd> again at the wheel to drive (<kbd>W</kbd><kbd>S</kbd> throttle, <kbd>A</kbd><kbd>D</kbd> steer). Diesel is sold by Marta.':
    '这是你的船。<kbd>E</kbd> 上船，在舵轮处再按 <kbd>E</kbd> 驾驶（<kbd>W</kbd><kbd>S</kbd> 油门，<kbd>A</kbd><kbd>D</kbd> 转向）。柴油找玛尔塔买。',
  '<b>Joe</b> buys your fish. <kbd>E</kbd> to see what he will pay.':
    '<b>乔</b>收购你的鱼。<kbd>E</kbd> 查看他给的价格。',
} as const;
