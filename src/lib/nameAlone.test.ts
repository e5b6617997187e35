/*
 * Compares what `nameAlone` leaves of a name: all of it, a beginning with an ellipsis, or nothing
 * where it holds a site or a contact.
 */
import { nameAlone } from './nameAlone';

// 24 slots fit, and a Han letter takes three: in the long Chinese name, "拉" ends at slot 25 and is
// dropped. "María Fernanda de la Cruz" has 25 letters, so all of "Cruz" goes.
test.each([
  ['María F. O’Neill-Lang', 'María F. O’Neill-Lang'],
  ['María Fernanda de la Cruz González', 'María Fernanda de la…'],
  ['A.J. Smith', 'A.J. Smith'],
  ['Ben_01 🎸', 'Ben_01 🎸'],
  ['欧阳娜娜', '欧阳娜娜'],
  ['迪丽热巴·迪力木拉提', '迪丽热巴·迪力木…'],
  ['Your account is locked. Call us now', 'Your account is locked.…'],
  ...['K.Venkatesh', 'M.Rizky', 'Dr.Anna', 'А.Иванов', 'Rahul K.Sharma', 'Dr.A.Li'].map((name) => [
    name,
    name,
  ]),
  ...[
    'Sam (they/them)',
    'Emma Chan 陳小美',
    'Anna/安娜',
    'Dr.-Ing. Hans',
    'julia.mueller',
    'Анна.Мария',
    'Jasna, dipl.ing',
    'Ben 2.0',
  ].map((name) => [name, name]),
  ['张伟：您的账号', ''],
  ['Log in at bank․com', ''],
  ['T.Me', ''],
  ['Go to x.de', ''],
  ['Go to x.sh', ''],
  ['Go to x.соm', ''],
  ['打开bank.cn登录', ''],
  ['t.cn登录', ''],
  ['www.bad.example', ''],
  ['Call 0900 12345', ''],
  ['Log in at bank.com', ''],
  ['Your account is locked. Log in at x.com', ''],
])('of %s, “%s” may stand alone', (name, alone) => {
  expect(nameAlone(name)).toBe(alone);
});
