#pragma once

#include "engine/base/Enum.h"

// Where something hangs on a role's model.
enum class ERolePointType { None, Head, Center, Base, Front, Back };
BOOST_DESCRIBE_ENUM(ERolePointType, None, Head, Center, Base, Front, Back)

// Fixed never turns.
enum class ERoleDir { Left, Right, Fixed };
BOOST_DESCRIBE_ENUM(ERoleDir, Left, Right, Fixed)

enum class EMapRoleState { None, Idle, Move };
BOOST_DESCRIBE_ENUM(EMapRoleState, None, Idle, Move)

enum class ERoleMoveType { None, Walk, Run };
BOOST_DESCRIBE_ENUM(ERoleMoveType, None, Walk, Run)

// What the hero does; the player moves him only in None and Move.
enum class EPlayerState { None, Move, Action, AutoMove };
BOOST_DESCRIBE_ENUM(EPlayerState, None, Move, Action, AutoMove)

// Whether the hero touches units as he walks.
enum class ETriggerAuthority { None, MoveTrigger, OnlyMove };
BOOST_DESCRIBE_ENUM(ETriggerAuthority, None, MoveTrigger, OnlyMove)

// On which of a room's two grounds a unit stands.
enum class ESeekerType { None, Base, Hight };
BOOST_DESCRIBE_ENUM(ESeekerType, None, Base, Hight)

// How far an enemy has noticed the hero.
enum class EAlertState { None, Wait, Alert };
BOOST_DESCRIBE_ENUM(EAlertState, None, Wait, Alert)

enum class ENpcType { None, Npc, Enemey };
BOOST_DESCRIBE_ENUM(ENpcType, None, Npc, Enemey)

enum class ERelationship { None, Irrelevant, Key, Important };
BOOST_DESCRIBE_ENUM(ERelationship, None, Irrelevant, Key, Important)

// Which rooms the hero enters when a stage begins.
enum class ERoomType { None, Born, ReStart, ShowStart };
BOOST_DESCRIBE_ENUM(ERoomType, None, Born, ReStart, ShowStart)

// Whether a room is walked in or looked at.
enum class EArtRoomType { None, ExploreRoom, VisualRoom };
BOOST_DESCRIBE_ENUM(EArtRoomType, None, ExploreRoom, VisualRoom)

enum class ERoomTagType { Normal, Library, Garden, School, Church, Home, Dark, Hospital, Pharmacy };
BOOST_DESCRIBE_ENUM(ERoomTagType, Normal, Library, Garden, School, Church, Home, Dark, Hospital, Pharmacy)

enum class ERoomMoveType { Normal, HideModel };
BOOST_DESCRIBE_ENUM(ERoomMoveType, Normal, HideModel)

enum class ECameraRoomType { SmallRoom, MediumRoom, BigRoom, Custom = 100 };
BOOST_DESCRIBE_ENUM(ECameraRoomType, SmallRoom, MediumRoom, BigRoom, Custom)

enum class ECardTag { None, StartPoint };
BOOST_DESCRIBE_ENUM(ECardTag, None, StartPoint)

enum class ENodeLock { None, OnlyKeyOrSkill, OnlyKey };
BOOST_DESCRIBE_ENUM(ENodeLock, None, OnlyKeyOrSkill, OnlyKey)

// NoNpc: those who stroll from room to room take another door.
enum class EDoorShieldType { None, NoNpc };
BOOST_DESCRIBE_ENUM(EDoorShieldType, None, NoNpc)

enum class EWeatherType { Day, Night };
BOOST_DESCRIBE_ENUM(EWeatherType, Day, Night)

enum class EVolumeEffectType { None, Dark };
BOOST_DESCRIBE_ENUM(EVolumeEffectType, None, Dark)

// What happens to a place on the area map.
enum class EMapTrigger { None, Select, Enter = 3 };
BOOST_DESCRIBE_ENUM(EMapTrigger, None, Select, Enter)

enum class EMapNodeType { None, ShopNode, MoveNode };
BOOST_DESCRIBE_ENUM(EMapNodeType, None, ShopNode, MoveNode)
